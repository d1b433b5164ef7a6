/*
 * Holds the rules for raising a monster's level in the book, either by kills or with diamonds.
 * Progress, price and permission derive from MissingKills, which sets the running total of kills
 * against level times 10,000.
 */
#include "game/growth/book_rules.h"

#include "game/data/tables/tables.h"

namespace game {
namespace {

constexpr int KillsPerDiamond = 10;

/// Below 0 when there are kills to spare. Above a level's worth when the last few of the level before came free.
int MissingKills(const GameData::Book& entry)
{
    // Level 2 with 14,000 kills lacks 20,000 - 14,000 = 6,000. Level 0 is counted as 1.
    return std::max(entry.level, 1) * KillsPerBookLevel - entry.count;
}

} // namespace

bool IsAtLastLevel(const Tables& tables, const GameData::Book& entry)
{
    return entry.level >= tables.commonData.GetBookMaxLevel();
}

int LevelCount(const GameData::Book& entry)
{
    return std::max(KillsPerBookLevel - MissingKills(entry), 0);
}

int InstantBookPrice(const GameData::Book& entry)
{
    // Integer division: 6,000 missing kills cost 600 diamonds, while 9 or fewer cost nothing.
    return std::max(MissingKills(entry) / KillsPerDiamond, 0);
}

Attempt<> RaiseBookByKills(const Tables& tables, GameData::Book& entry)
{
    if (IsAtLastLevel(tables, entry))
        return {LastLevelReached};
    if (MissingKills(entry) > 0)
        return {"몬스터 처치수가 부족합니다."};
    ++entry.level;
    return {};
}

Attempt<> RaiseBookAtOnce(PlayerData& player, const Tables& tables, GameData::Book& entry)
{
    const int price = InstantBookPrice(entry);
    if (IsAtLastLevel(tables, entry))
        return {LastLevelReached};
    if (player.goods.diamond < price)
        return {"다이아가 부족합니다."};
    if (price > 0) {
        player.CalculateMoney(MoneyType::Diamond, -price);
        // Has to precede the new level, since MissingKills depends on the level.
        entry.count += MissingKills(entry);
    }
    ++entry.level;
    return {};
}

} // namespace game
