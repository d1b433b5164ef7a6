#pragma once

#include "game/data/records.h"

namespace game {

/// Ends a raid for this player: claims its reward and shows the result, whose closing leads to the stage.
void ShowOnlineRaidClear(const GameData::MultiRaidClearInfo& result);
/// From then on the player needs the raid's room no longer: closing the result leads him to his stage.
bool IsOnlineRaidClearShown();

} // namespace game
