/*
 * Works out what a level costs and carries out the purchase, for gold stats and for connector
 * lines. The functions that quote and those that charge derive the price alike, so a button shows
 * what will be taken. Each purchase makes its checks before its first change, so a refusal leaves
 * goods and record as they were. Saving is left to the caller.
 */
#include "game/growth/upgrade_rules.h"

#include "game/core/constants.h"
#include "game/core/rand_util.h"
#include "game/data/player_data.h"
#include "game/data/tables/tables.h"
#include "game/data/upgrade_cost.h"

namespace game {
namespace {

/// A new connector level starts with this chance less its number, in percent.
constexpr int ConnectRateAtLevelZero = 20;
// Needed from level 20 on, where 20 less the level would be 0 or below.
constexpr int LeastConnectRate = 1;

} // namespace

bool IsGoldStatOpen(const PlayerData& player, const TableData::Common& row)
{
    // A row without a condition is open whatever this finds.
    const GameData::Status* needed = player.statusList.Find(row.condition1);
    return row.condition1.empty() || (needed && needed->level >= row.value1);
}

StatOffer OfferGoldStat(const Tables& tables, const GameData::Status& stat, int step)
{
    // With 30 levels left, a step of 100 is priced as 30.
    const int levels = std::min(step, LastLevelOf(stat) - stat.level);
    StatOffer offer{.current = GetStatValue(tables, stat.code, stat.level),
                    .price = GetUpgradeCost(tables, stat, levels)};
    if (offer.price > 0)
        offer.next = GetStatValue(tables, stat.code, stat.level + levels);
    return offer;
}

int LastLevelOf(const GameData::Status& stat)
{
    return IsRateStat(stat.code) ? IntDefine::MaxRateStatsLevel : IntDefine::MaxDmgStatsLevel;
}

Attempt<> RaiseGoldStat(GameData::Goods& goods, const Tables& tables, GameData::Status& stat, int step)
{
    // Must be cut as in OfferGoldStat, or the price charged would differ from the one shown.
    const int levels = std::min(step, LastLevelOf(stat) - stat.level);
    const double price = GetUpgradeCost(tables, stat, levels);
    // Comes before the gold check, which a price of 0 would pass as a purchase of no levels.
    if (price <= 0)
        return {LastLevelReached};
    if (goods.gold < price)
        return {"골드가 부족합니다."};

    goods.gold -= price;
    stat.level += levels;
    stat.unlock = true;
    return {};
}

std::optional<int> ConnectPrice(const Tables& tables, const GameData::Connect& line)
{
    const TableData::Connect* row = tables.connectData.GetConnect(line.level);
    return row && line.level < IntDefine::MaxConnectLevel ? std::optional(row->price) : std::nullopt;
}

Attempt<bool> AttemptConnect(GameData::Goods& goods, const Tables& tables, GameRandom& random, GameData::Connect& line)
{
    // Tested apart from the price, whose absence could also mean a missing row.
    if (line.level >= IntDefine::MaxConnectLevel)
        return {"최대 레벨입니다."};
    const std::optional<int> price = ConnectPrice(tables, line);
    if (!price)
        return {NotOffered};
    if (goods.moonstone < *price)
        return {TooFewMoonstones};

    goods.moonstone -= *price;
    if (!random.IsConnectSuccess(line.successRate)) {
        ++line.successRate;
        return {.result = false};
    }
    ++line.level;
    // Uses the level already raised: going from 4 to 5 sets 15, dropping whatever failures had
    // added.
    line.successRate = std::max(ConnectRateAtLevelZero - line.level, LeastConnectRate);
    return {.result = true};
}

} // namespace game
