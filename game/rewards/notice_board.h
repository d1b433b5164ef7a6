#pragma once

#include "engine/routine/task.h"
#include "game/game.h"

namespace game {

/// Opens the board with the server's notices, or refills the open one. With `isFirstShowing` it greets a player who has
/// not asked for it, and so neither makes him wait nor tells him of a failure.
Task<> ShowEvent(bool isFirstShowing);

} // namespace game
