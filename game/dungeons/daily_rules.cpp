/*
 * Draws and pays the rewards of the two daily dungeons and keeps the player's records of their
 * entries. A cleared temple floor is paid first and then moves its record on; a mimic run is
 * turned away before anything is paid if no entry is left. The receipt's `lists` name what has to
 * be uploaded, so code that changes a record must add its list there too.
 */
#include "game/dungeons/daily_rules.h"

#include "game/core/rand_util.h"
#include "game/core/weighted_draw.h"

namespace game {

int TempleFloors(const Tables& tables)
{
    const TableData::Common* row = tables.commonData.Find("initDailyDungeon", TempleRecord);
    return row ? static_cast<int>(row->value1) : 1;
}

// With rates of 70, 20 and 10 the sums from the last are 1000, 3000 and 10000, so a roll of 2500
// gives the middle entry. The first entry takes whatever remains, even if the rates fall short of
// 100.
std::string DrawOrora(const TableData::DailyDungeon& floor, float roll)
{
    double sum = 0;
    for (size_t entry = std::min(floor.equipList.size(), floor.equipRate.size()); entry-- > 0;) {
        sum += floor.equipRate[entry] * 100;
        if (roll <= sum || entry == 0)
            return floor.equipList[entry];
    }
    return {};
}

std::string LikeliestOrora(const TableData::DailyDungeon& floor)
{
    const std::span rates = std::span(floor.equipRate).first(std::min(floor.equipList.size(), floor.equipRate.size()));
    return rates.empty() ? "" : floor.equipList[std::ranges::max_element(rates) - rates.begin()];
}

TemplePay ClearTempleFloor(PlayerData& player, const Tables& tables, const TableData::DailyDungeon& floor, int today,
                           GameRandom& random)
{
    TemplePay pay{DrawOrora(floor, random.Range(0.0f, 10000.0f))};
    const GameData::GoodsItem lines[] = {GameUtil::RewardLine("equip", pay.orora, 1),
                                         GameUtil::RewardLine("buff_coin", "buff_coin", floor.rewardCount)};
    pay.receipt = GameUtil::ReceiveGoodsItems(player, tables, lines);

    GameData::DailyResetDungeon& record = DailyRecord(player, TempleRecord);
    const int maxFloor = TempleFloors(tables);
    // Of five floors, level 2 with 4 entries left becomes level 3 with 3. The level stops at the
    // last floor and the entries stop at 0.
    if (floor.daily == today) {
        record.playLevel = std::min(record.playLevel + 1, maxFloor);
        record.playCount = std::max(record.playCount - 1, 0);
    } else if (record.playCount != maxFloor && record.playLevel != 1) {
        // The new day has not been dealt out yet.
        record.playCount = maxFloor;
        record.playLevel = 1;
    } else {
        return pay;
    }
    pay.receipt.lists.insert(Upload::DailyDungeon);
    return pay;
}

const TableData::DungeonMimic* DrawMimic(const Tables& tables, float roll)
{
    std::vector<const TableData::DungeonMimic*> rows;
    for (const TableData::DungeonMimic& row : tables.dungeonMimics)
        if (row.name != MimicKinds[KeyMimic].name)
            rows.push_back(&row);
    const auto weight = [](const TableData::DungeonMimic& row) { return row.spawnRate * 100; };
    const TableData::DungeonMimic* drawn = PickWeighted(rows, weight, roll, RunningSum::Reaches);
    // A roll past the sum of the weights falls to the last row. Null is left only for a table
    // without a row besides the key mimic's.
    return drawn || rows.empty() ? drawn : rows.back();
}

double MimicPayPerKill(const PlayerData& player, const Tables& tables, const MimicKind& kind)
{
    const TableData::DungeonMimic* row = tables.dungeonMimics.GetDungeonMimics(kind.name);
    // At `maxStage` 300, a `rewardValue` of 10 pays 3000 a kill for a kind that grows and 10 for
    // one that doesn't.
    return row ? row->rewardValue * static_cast<double>(kind.growsWithStage ? player.account.maxStage : 1) : 0;
}

std::optional<MimicPay> PayMimicRun(PlayerData& player, const Tables& tables, const MimicKills& kills)
{
    GameData::DailyResetDungeon& record = DailyRecord(player, MimicRecord);
    if (record.playCount < 1)
        return std::nullopt;
    --record.playCount;

    MimicPay pay{.kills = kills, .receipt = {.lists = {Upload::DailyDungeon}}};
    pay.kills[KeyMimic] = 1;
    for (size_t place = 0; const MimicKind& kind : MimicKinds) {
        const double amount = pay.amounts[place] = MimicPayPerKill(player, tables, kind) * pay.kills[place];
        if (amount > 0)
            GameUtil::ReceiveGoodsItem(player, tables, GameUtil::RewardLine(kind.currency, kind.currency, amount),
                                       pay.receipt);
        ++place;
    }
    return pay;
}

} // namespace game
