#pragma once

#include "engine/app/log.h"
#include "engine/record/record.h"

/// The local stand-ins of the remote services. Like the game, they speak the engine's language without a prefix.
namespace backend {
using namespace engine;
}
