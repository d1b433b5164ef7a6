#pragma once

#include "game/game.h"

namespace game {

/// The kills a minute that the sleep screen has measured on this stage; none if it has measured none.
std::optional<float> KillRecordOf(int64_t stageNo);

/// Tells how the offline reward is worked out, and lists the record of every stage.
void ShowKillToolTip();

} // namespace game
