/*
 * Decides what attendance, dice and wheel claims give out, by weighing the player's records
 * against the reward tables. Each rule checks first and returns a refusal before it changes a
 * record; after that it marks the records at once and leaves the goods to its caller to grant. The
 * dice board is put together from two rows under one key: a config row holds the cell and the
 * laps, and a daily dungeon row holds the rolls left.
 */
#include "game/rewards/board_rules.h"

#include "engine/app/random.h"
#include "engine/base/numbers.h"
#include "game/core/dates.h"
#include "game/core/weighted_draw.h"
#include "game/data/record_kinds.h"
#include "game/data/tables/tables.h"

namespace game {
namespace {

using TableData::DiceEventInfo;
using TableData::RouletteInfo;

constexpr int LastAttendanceDay = 28;
constexpr int RewardedLaps = 8;
constexpr std::string_view DiceGame = "dice_game";

// The place counts from 0 within the rows of one type; a place outside them gives null, which Add
// takes as no reward.
const DiceEventInfo* RowAt(const Tables& tables, std::string_view type, int place)
{
    const auto rows = tables.diceEventInfoData.GetListToType(type);
    return place >= 0 && place < std::ssize(rows) ? rows[place] : nullptr;
}

void Add(Claim& claim, const DiceEventInfo* row)
{
    if (!row)
        return;
    claim.goods.push_back(GameUtil::RewardLine(row->goodsType, row->goodsCode, row->goodsCount));
    claim.marked.Merge({.log = fmt::format("DiceEvent : Code : {}", row->index)});
}

} // namespace

Claim ClaimAttendance(PlayerData& player, const Tables& tables, int day, std::string_view now)
{
    DBData::Attend* record = player.attendList.Find(day);
    const TableData::AttendanceInfo* row = tables.attendanceInfoData.GetAttendance(day);
    if (!record || !row)
        return Claim::Refused(NothingToClaim);
    if (record->isReceive)
        return Claim::Refused(AlreadyClaimed);
    if (!record->isEnabled)
        return Claim::Refused("출석일수가 부족합니다.");

    record->isReceive = true;
    // A time that can't be read leaves receiveTime as it was, but the day counts as claimed all
    // the same.
    if (const std::optional<DateTime> time = GameUtil::GetDateTimeFormat(now))
        record->receiveTime = GameUtil::DateText(*time);
    return {{GameUtil::RewardLine(row->goods_type, row->goods_code, row->goods_count)}, {{Upload::Attend}}};
}

float AttendedDays(const PlayerData& player, int week)
{
    DBData::Attend last;
    // The last open day is the last one in list order, so the list has to run by day.
    for (const DBData::Attend& day : player.attendList)
        if (day.isEnabled)
            last = day;
    // With day 10 as the last open one this gives 9.5, which the clamp turns into 7 for week 1,
    // 2.5 for week 2 and 0 for week 3. Only a received day 28 counts in full, so that week 4 can
    // reach 7 instead of 6.5.
    const float days = last.index == LastAttendanceDay && last.isReceive ? last.index : last.index - 0.5f;
    return std::clamp<float>(days - (week - 1) * DaysOfAWeek, 0, DaysOfAWeek);
}

DiceBoard DiceBoard::Of(const PlayerData& player)
{
    DiceBoard board;
    if (const auto row = std::ranges::find(player.configList, DiceGame, &DBData::ConfigData::key);
        row != player.configList.end()) {
        // The stored numbers are forced into range because the cell serves as an index: 25 becomes
        // cell 19, and -3 laps become 0.
        board.cell = std::clamp(Saturate<int>(row->value1), 0, DiceCells - 1);
        board.laps = std::max(Saturate<int>(row->value2), 0);
    }
    if (const GameData::DailyResetDungeon* plays = player.dailyDungeonList.Find(DiceGame))
        board.rollsLeft = plays->playCount;
    return board;
}

const DiceEventInfo* DiceBoard::RewardOfCell(const Tables& tables, int cell)
{
    return RowAt(tables, "reward", cell);
}

const DiceEventInfo* DiceBoard::RewardOfLap(const Tables& tables) const
{
    // Lap 1 pays place 0 and lap 8 place 7, where later laps stay. Before the first full lap the
    // place is -1, which gives null.
    return RowAt(tables, "complete", std::min(laps, RewardedLaps) - 1);
}

Claim RollDie(PlayerData& player, const Tables& tables, int pips)
{
    DiceBoard board = DiceBoard::Of(player);
    if (board.rollsLeft <= 0)
        return Claim::Refused("오늘의 주사위를 모두 사용했습니다.");

    Claim claim{.marked = {{Upload::Config, Upload::DailyDungeon}}};
    board.cell += pips;
    // From cell 18 a 5 makes 23, which is cell 3 of the next lap. One subtraction is enough as
    // long as pips is at most DiceCells.
    if (board.cell >= DiceCells) {
        board.cell -= DiceCells;
        // The lap has to be counted before its reward is looked up, since RewardOfLap reads laps.
        board.laps = SaturatingAdd(board.laps, 1);
        Add(claim, board.RewardOfLap(tables));
    }
    Add(claim, DiceBoard::RewardOfCell(tables, board.cell));

    // Find can't give null here: without the row rollsLeft would be 0 and the roll refused above.
    --player.dailyDungeonList.Find(DiceGame)->playCount;
    MergeConfigRow(player, {.key = std::string(DiceGame),
                            .value1 = static_cast<float>(board.cell),
                            .value2 = static_cast<float>(board.laps)});
    return claim;
}

WheelSpin SpinWheel(PlayerData& player, const Tables& tables, Random& random)
{
    const std::vector<RouletteInfo>& rows = tables.rouletteInfoData.Rows();
    const int cost = tables.commonData.GetRouletteCost();
    // An empty table is refused before the chips are taken, and rows.front() below relies on it.
    if (rows.empty())
        return {Claim::Refused(NothingToClaim)};
    if (player.goods.chipCoin < cost)
        return {Claim::Refused("룰렛코인이 부족합니다.")};

    player.goods.chipCoin -= cost;
    const int roll = random.Range(0, TotalWeight<int>(rows, &RouletteInfo::rateValue));
    const RouletteInfo* drawn = PickWeighted(rows, &RouletteInfo::rateValue, roll, RunningSum::Exceeds);
    // The chips are gone by now, so the first row pays if none was drawn.
    const RouletteInfo& prize = drawn ? *drawn : rows.front();
    // The slice is the distance from the first row, so prize must remain a reference into the
    // table and not become a copy.
    return {{{GameUtil::RewardLine(prize.goods_type, prize.goods_code, prize.goods_count)},
             {.money = true, .log = fmt::format("Roulette : Code : {}", prize.index)}},
            static_cast<int>(&prize - rows.data())};
}

} // namespace game
