#pragma once

#include "game/data/attempt.h"
#include "game/data/records.h"

// The rules of what rises level by level: the stats that gold buys, and the lines of the connector.

namespace game {

class GameRandom;
struct PlayerData;
struct Tables;

namespace TableData {
struct Common;
}

/// What a stat's row shows for a step of so many levels.
struct StatOffer {
    double current = 0;
    std::optional<double> next; ///< None if it cannot rise.
    double price = 0;           ///< Of the step, or of what is left of it before the last level.
};

/// Whether the stat that this row of `Tables::StatsList` depends on has come far enough.
bool IsGoldStatOpen(const PlayerData& player, const TableData::Common& row);
StatOffer OfferGoldStat(const Tables& tables, const GameData::Status& stat, int step);
int LastLevelOf(const GameData::Status& stat);
/// Buys the whole step, or what is left of it before the last level; never a part for want of gold.
Attempt<> RaiseGoldStat(GameData::Goods& goods, const Tables& tables, GameData::Status& stat, int step);

/// The moon stones of one attempt; none at the last level, or without a row in the table.
std::optional<int> ConnectPrice(const Tables& tables, const GameData::Connect& line);
/// A failure is paid for too, and makes the next attempt likelier. The result is true for a success.
Attempt<bool> AttemptConnect(GameData::Goods& goods, const Tables& tables, GameRandom& random, GameData::Connect& line);

} // namespace game
