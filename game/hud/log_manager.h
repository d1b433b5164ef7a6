#pragma once

#include "engine/widget/text.h"
#include "game/game.h"

namespace game {

/// Adds a line to the log at the left of the HUD.
void ShowLog(Text message);

} // namespace game
