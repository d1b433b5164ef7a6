#pragma once

#include "engine/routine/task.h"
#include "game/game.h"

// What the scenes in which the player plays have in common on their way in.

namespace game {

/// The windows that can be opened during play. They stay for the rest of the run.
void QueuePlayWindows();

/// For the first scene after the title. It asks again after each failure that the player has seen and that does not
/// end the game; false after one that does. With `greetsPlayer` the popups of the arrival follow.
Task<bool> LoadWholePlayer(bool greetsPlayer = true);

/// Whether the lists are there that the stats and the HUD are made from.
bool HasPlayerRecords();

} // namespace game
