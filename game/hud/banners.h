#pragma once

#include "engine/widget/text.h"
#include "game/game.h"

namespace game {

/// Names the stage or floor that begins, after so many seconds.
void ShowStageView(Text nowStage, double delay);

/// Works the stats out anew, and shows how the combat power has risen since it was last stored; with `minus` also how
/// it has fallen. A screen in which the player grows calls this when it closes.
void ShowAtkDmgView(bool minus);

/// "▲57.3" in green or "▼1a2345" in red.
Text PowerChangeText(double change);

} // namespace game
