#pragma once

#include "game/battle/shared_monster.h"

// The monsters of the co-operative raid. Their templates are named in MultiRaidMonInfoData, and their map is
// "MapOnlineRaid". Each asks the `OnlineRaidBattleManager` for its wave when it is first shown, counts itself there,
// and tells it of the hit points that it loses. `BattleStateType::Stop` kills them all.

namespace game {

/// It strolls about its wave's hunting ground.
class NetworkMonster : public SharedMonster {};

} // namespace game
