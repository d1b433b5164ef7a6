#pragma once

#include "game/game.h"

namespace game {

/// How far the town's boss event or a raid has come.
NAMED_ENUM(MultiGameState, None, PlayerWaitJoin, PlayerAllInit, GameWait, GameStart, GameFinish)

} // namespace game
