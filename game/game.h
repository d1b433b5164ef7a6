#pragma once

#include "engine/base/log.h"
#include "engine/record/record.h"

/// The game speaks the engine's language without a prefix. Every header of the game includes this one.
namespace game {
using namespace engine;
}
