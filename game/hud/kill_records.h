#pragma once

#include "game/game.h"

namespace game {

/// Tells how the offline reward is worked out, and lists the record of every stage.
void ShowKillToolTip();

} // namespace game
