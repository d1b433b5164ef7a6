#pragma once

#include "programs/pace/model_player.h"

namespace game::pace {

/// The newcomer's missions that are done by the time that this stage is passed.
void ClaimMissions(ModelPlayer& player, int clearedStage);

/// The repeatable quests, the guide and the passes.
void ClaimWhatIsDue(ModelPlayer& player);

/// What a day of play pays: attendance, the daily quests and the event's, the day pass and the dice.
void ClaimDailyRewards(ModelPlayer& player);

/// Uses all chips.
void SpinRoulette(ModelPlayer& player);

int GuideStepsClaimed(const ModelPlayer& player);
bool HasFinishedEventPass(const ModelPlayer& player);

} // namespace game::pace
