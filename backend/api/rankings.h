#pragma once

#include "backend/api/call.h"

/// Scores count for the day or the week in which they were posted, and stand among those of the made-up players.
namespace backend {

void PostRaidScore(Call& call, double score);
/// The best stage counts in every week in which the player is here, however long ago he reached it.
void PostStageScore(Call& call);
/// The best run counts on every day with a run or a sweep, however long ago it was.
void PostDefenseScore(Call& call, int bestKills);

/// Each band with the lowest score that belongs to it. However few play, each has room for one more than the last.
std::vector<std::pair<Band, double>> LowestScoresOf(const std::vector<Band>& bands, std::vector<double> scores);

/// Mails what the player has earned in a period that is over.
void PayRankingRewards(Call& call);

DBData::MyRank OwnRanks(const Call& call);
std::vector<DBData::DayRaid> TodaysRaidRanking(const Call& call);

void ListRankings(Call& call);
void ListTiers(Call& call);

} // namespace backend
