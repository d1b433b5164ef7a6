#pragma once

#include "game/game.h"

// The HUD's panel for a raid's waiting room. It takes the main menu's place until the room or the town is left.

namespace game {

void ShowOnlineRaidTownPanel();
void CloseOnlineRaidTownPanel();
/// The countdown has begun: start, invitation and exit go, and the master can put nobody out any more.
void LockOnlineRaidTownPanel();

} // namespace game
