#pragma once

#include "engine/routine/routine.h"
#include "game/game.h"

namespace game {

/// Says that the game saves before it closes, and after `patienceSeconds` that closing again gives up.
/// A quick save shows nothing. The notice goes when the routine is stopped.
Routine ShowQuitNotice(double patienceSeconds);

} // namespace game
