#pragma once

#include "game/game.h"

namespace game {

/// Counts towards a newcomer's step, up to its goal, until all such steps have been claimed. The HUD's strip hears
/// of it, and it is the strip that completes, pays and saves the step.
void AddTutorialProgressPoint(std::string_view stepCode, int points);

} // namespace game
