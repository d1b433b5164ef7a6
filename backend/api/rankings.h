#pragma once

#include "backend/api/call.h"

/// Scores count for the day or the week in which they were posted, and stand among those of the made-up players.
namespace backend {

void PostRaidScore(Call& call, double score);
void PostStageScore(Call& call, int bestStage);
void PostDefenseScore(Call& call, int kills);

/// Mails what the player has earned in a period that is over.
void PayRankingRewards(Call& call);

DBData::MyRank OwnRanks(const Call& call);
std::vector<DBData::DayRaid> TodaysRaidRanking(const Call& call);

void ListRankings(Call& call);
void ListTiers(Call& call);

} // namespace backend
