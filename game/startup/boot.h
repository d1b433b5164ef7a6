#pragma once

#include "engine/app/world.h"
#include "game/game.h"

namespace game {

/// Starts the game in a new World.
void Boot(World& world);

} // namespace game
