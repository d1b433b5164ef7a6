#pragma once

#include "game/game.h"

/// The local stand-ins of the remote services. They share the engine's names and the game's records.
namespace backend {
using namespace game;
}
