#pragma once

#include "game/game.h"

namespace game {

/// Opens the sleep screen, or tells the player that it is for the stage only.
void PressSleepButton();

} // namespace game
