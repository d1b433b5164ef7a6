#pragma once

#include "game/data/records.h"

namespace game {

/// Ends a raid for this player: claims its reward and shows the result, whose closing leads to the stage.
void ShowOnlineRaidClear(const GameData::MultiRaidClearInfo& result);

} // namespace game
