/*
 * Applies the outcome of a key dungeon to the player's data in two independent steps. The Record
 * functions keep progress and the best run, with the count of kills or hits in value1 and its
 * earnings in value2. The Pay functions go through Exchange(), which spends keys, credits one
 * currency and returns a receipt of both. They leave the records alone, so a sweep can be paid
 * without being recorded.
 */
#include "game/dungeons/key_rules.h"

namespace game {
namespace {

constexpr float FullDefenseBonus = 0.2f;

GoodsReceipt Exchange(PlayerData& player, const Tables& tables, int keys, std::string_view currency, int64_t amount)
{
    GoodsReceipt receipt;
    SpendKeys(player, keys, receipt);
    // A run that earned nothing still costs its keys, but adds no line of goods.
    if (amount > 0)
        GameUtil::ReceiveGoodsItem(player, tables, GameUtil::RewardLine(currency, "", amount), receipt);
    return receipt;
}

} // namespace

bool HasBestRun(const DBData::Dungeon& record)
{
    return record.value1 > 0 && record.value2 > 0;
}

int64_t DefenseRun::Bonus() const
{
    // Rounded to the nearest whole stone: 103 stones give 20.6, so the bonus is 21.
    return isFull ? std::llround(stones * FullDefenseBonus) : 0;
}

DefenseRun BestDefenseRun(PlayerData& player)
{
    const DBData::Dungeon& record = DungeonRecord(player, DefenseRecord);
    return {static_cast<int64_t>(record.value1), static_cast<int64_t>(record.value2), record.isVictory};
}

void RecordDefense(PlayerData& player, const Tables& tables, int level, const DefenseRun& run)
{
    DBData::Dungeon& record = DungeonRecord(player, DefenseRecord);
    if (run.isFull) {
        record.stage = level;
        // Only a full run at the highest open level opens the next. With maxStage at 5, level 4
        // changes nothing and level 5 makes it 6, unless 5 is the last.
        if (record.maxStage == level && level < tables.commonData.GetLastDefenseLevel())
            ++record.maxStage;
    }
    // Compared without the bonus. A run with equally many stones leaves the older one in place.
    if (record.value2 < run.stones) {
        record.isVictory = run.isFull;
        record.value1 = run.kills;
        record.value2 = run.stones;
    }
}

GoodsReceipt PayDefense(PlayerData& player, const Tables& tables, const DefenseRun& run)
{
    return Exchange(player, tables, 1, "moon_stone", run.stones + run.Bonus());
}

int InfiniteDefenseBags(const Tables& tables)
{
    const TableData::InfiniteDefenseInfo* row = tables.infiniteDefenseInfoData.First();
    // An empty table means no bags.
    return row ? row->reward : 0;
}

void RecordInfiniteDefense(PlayerData& player, const Tables& tables, int64_t kills)
{
    if (DBData::Dungeon& record = DungeonRecord(player, InfiniteDefenseRecord); record.value1 < kills) {
        record.isVictory = true;
        record.value1 = kills;
        record.value2 = InfiniteDefenseBags(tables);
    }
}

GoodsReceipt PayInfiniteDefense(PlayerData& player, const Tables& tables, int times)
{
    return Exchange(player, tables, times, "artifact_coin", InfiniteDefenseBags(tables) * times);
}

int64_t SupplyStones(const PlayerData& player, const Tables& tables, int64_t hits)
{
    // 12 hits with a best stage of 30 make 360 stones before the artifact's factor; rounding comes
    // last.
    const double stones = static_cast<double>(hits) * player.account.maxStage;
    return std::llround(stones * ArtifactFactor(player, tables, "AddDropSupply"));
}

void RecordSupply(PlayerData& player, const Tables& tables, int64_t hits)
{
    DBData::Dungeon& record = DungeonRecord(player, SupplyRecord);
    record.stage = ++record.maxStage; // They count the runs.
    // value2 keeps the stones as they were worth at the time of the record, even if the best stage
    // rises later.
    if (record.value1 < hits) {
        record.value1 = hits;
        record.value2 = SupplyStones(player, tables, hits);
    }
}

GoodsReceipt PaySupply(PlayerData& player, const Tables& tables, int64_t hits)
{
    return Exchange(player, tables, 1, "magic_stone", SupplyStones(player, tables, hits));
}

} // namespace game
