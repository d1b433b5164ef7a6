#pragma once

#include "programs/pace/model_player.h"

namespace game::pace {

/// The newcomer's missions that are done by the time that this stage is passed.
void ClaimMissions(ModelPlayer& player, int clearedStage);

/// The repeatable quests, the guide and the passes.
void ClaimWhatIsDue(ModelPlayer& player);

/// What a day of play pays: attendance, the daily quests, the day pass's hits and the dice.
void ClaimDailyRewards(ModelPlayer& player);

/// Uses all chips, and tells how many spins they bought.
int SpinRoulette(ModelPlayer& player);

int GuideStepsClaimed(const ModelPlayer& player);
bool HasFinishedEventPass(const ModelPlayer& player);

} // namespace game::pace
