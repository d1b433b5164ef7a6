#pragma once

#include "programs/pace/model_player.h"

namespace game::pace {

/// What passing a stage brings within reach: the newcomer's missions, the season pass and the building's floors.
void ClaimStageRewards(ModelPlayer& player, int clearedStage);

/// What a day of play pays, the first being 1: attendance, the daily quests and the day pass.
void ClaimDailyRewards(ModelPlayer& player, int day);

} // namespace game::pace
