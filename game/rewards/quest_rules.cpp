/*
 * Turns quest tables and the player's records into list rows, and settles the claims on them.
 * Ordinary quests count progress against what has been paid already, so one record can owe a
 * reward several times; the guide's steps instead are done once and in order. Listing and claiming
 * work out what is due with the same helpers, so a row and its claim agree. A claim changes the
 * record first and returns the goods for the caller to pay.
 */
#include "game/rewards/quest_rules.h"

#include "engine/base/numbers.h"
#include "game/core/parse_number.h"
#include "game/data/quest_types.h"
#include "game/data/tables/tables.h"

namespace game {
namespace {

using enum QuestLine::State;

// With `MostKillRewardsOfADay` at 600, a day is full after 300,000 kills.
constexpr int KillsPerReward = 500;
constexpr std::string_view GuideStep = "guide";

/// Where the rows and the records of a kind are kept.
struct Ledger {
    std::string_view questType;
    TableData::QuestData Tables::* table;
    OwnedList<GameData::Quest> PlayerData::* records;
    Upload upload;
};

// The first two kinds share a table and are told apart by `questType`. The guide has no entry, and
// `at` would throw for it, so both public functions branch off before they look here.
const std::map<QuestKind, Ledger> Ledgers = {
    {QuestKind::Work, {"work", &Tables::questData, &PlayerData::questList, Upload::Quest}},
    {QuestKind::DailyWork, {"daily_work", &Tables::questData, &PlayerData::questTodayList, Upload::QuestToday}},
    {QuestKind::DailyEvent,
     {"daily_event", &Tables::eventQuestData, &PlayerData::eventQuestTodayList, Upload::EventQuest}},
};

int64_t UnpaidPoints(const GameData::Quest& record)
{
    // Progress of 1700 with 500 already paid leaves 1200. A negative `achieve` counts as 0.
    return record.progress > record.achieve ? record.progress - std::max<int64_t>(record.achieve, 0) : 0;
}

int64_t TimesDue(const TableData::Quest& row, const GameData::Quest& record)
{
    // Only whole goals count: 1200 points at a goal of 500 are due twice. A goal of 0 or less is
    // due at no time, and does not divide by zero.
    return row.goal > 0 ? UnpaidPoints(record) / row.goal : 0;
}

int64_t Times(int64_t times, int amount)
{
    // Multiplied as `double`, where it cannot overflow, and then held within the range of
    // `int64_t`. Very large products lose their last digits.
    return Saturate<int64_t>(static_cast<double>(times) * amount);
}

QuestLine LineOf(const TableData::Quest& row, const GameData::Quest& record, bool isRepeatable)
{
    const int64_t due = TimesDue(row, record);
    QuestLine line{row.code, row.title, row.compensationType, row.compensation, row.goal};
    bool isDone = false;
    if (isRepeatable) {
        line.times = due;
        // What is left after the goals that are due. With 1200 unpaid and a goal of 500, `times`
        // is 2 and `points` is 200.
        line.points = UnpaidPoints(record) - due * row.goal;
        // At least one reward is shown, so that a row with nothing due still tells what it would
        // pay.
        line.reward = Times(std::max<int64_t>(due, 1), row.compensation);
        if (row.code == CodeOf(QuestType::QUEST_MON_KILL))
            line.timesToday = std::max<int64_t>(record.todayProgress, 0) / KillsPerReward;
        // An empty `timesToday` compares as less than a number, so quests other than the kills are
        // not done here.
        isDone = line.timesToday >= MostKillRewardsOfADay;
    } else {
        // Becomes 1 or 0. The points are the whole progress and may exceed the goal.
        line.times = isDone = record.progress >= row.goal;
        line.points = record.progress;
    }
    // What is due goes first: a full day doesn't hide rewards that are still unpaid.
    line.state = due > 0 ? Claimable : isDone ? Done : Running;
    return line;
}

bool IsLocked(const PlayerData& player, const TableData::Tutorial& row)
{
    // Goes back to the nearest earlier step with a record. For step 5 without a record of 4, step
    // 3 decides. If none is found, or the code is no number, the step is open.
    for (int number = ParseNumber<int>(row.code).value_or(0); number > 1; --number)
        if (const DBData::Tutorial* before = player.tutorials.Find(GuideStep, std::to_string(number - 1)))
            return !before->isAchieve;
    return false;
}

QuestLine LineOf(const PlayerData& player, const TableData::Tutorial& row)
{
    QuestLine line{row.code, row.desc, row.compensation_type, row.compensation, row.goal};
    line.isLocked = IsLocked(player, row);
    // Without a record the step stays `Running` with no points.
    if (const DBData::Tutorial* record = player.tutorials.Find(GuideStep, row.code)) {
        line.times = record->progress >= row.goal;
        line.points = record->progress;
        // A goal that was lowered to what the player has is reached without another deed.
        line.state = record->isAchieve ? Done : record->isComplete || line.times > 0 ? Claimable : Running;
    }
    return line;
}

Claim ClaimGuideStep(PlayerData& player, const Tables& tables, const std::string& code)
{
    const TableData::Tutorial* row = tables.tutorialData.Find(GuideStep, code);
    if (!row || IsLocked(player, *row) || LineOf(player, *row).state != Claimable)
        return Claim::Refused(NothingToClaim);

    // Sure to be found, as only a step with a record can be `Claimable`.
    DBData::Tutorial& record = *player.tutorials.Find(GuideStep, code);
    record.isComplete = record.isAchieve = true;
    return {{GameUtil::RewardLine(row->compensation_type, "", row->compensation)}, {{Upload::Tutorial}}};
}

} // namespace

std::vector<QuestLine> QuestLines(const PlayerData& player, const Tables& tables, QuestKind kind)
{
    std::vector<QuestLine> lines;
    if (kind == QuestKind::Guide) {
        for (const TableData::Tutorial* row : tables.tutorialData.Where(&TableData::Tutorial::type, GuideStep))
            lines.push_back(LineOf(player, *row));
        return lines;
    }

    const Ledger& ledger = Ledgers.at(kind);
    for (const TableData::Quest* row : (tables.*ledger.table).Where(&TableData::Quest::questType, ledger.questType)) {
        // A quest not begun has no record yet and is shown with a blank one.
        const GameData::Quest* record = (player.*ledger.records).Find(row->code);
        lines.push_back(LineOf(*row, record ? *record : GameData::Quest{}, kind == QuestKind::Work));
    }
    return lines;
}

Claim ClaimQuest(PlayerData& player, const Tables& tables, QuestKind kind, const std::string& code)
{
    if (kind == QuestKind::Guide)
        return ClaimGuideStep(player, tables, code);

    const Ledger& ledger = Ledgers.at(kind);
    const TableData::Quest* row = (tables.*ledger.table).Find(code);
    GameData::Quest* record = (player.*ledger.records).Find(code);
    // A missing row or record counts as nothing due, so both pointers can be used below.
    const int64_t due = row && record ? TimesDue(*row, *record) : 0;
    if (due < 1)
        return Claim::Refused(NothingToClaim);

    const int64_t earned = Times(due, row->compensation);
    // Moves on by whole goals, so the remainder counts towards the next one: 500 paid and 1700
    // reached become 1500 paid, with 200 left.
    record->achieve += due * row->goal;
    record->achieveCount = SaturatingAdd(record->achieveCount, due);
    record->money = SaturatingAdd(record->money, earned);
    // Pays once, even if progress has run over several goals, which are all settled by the line
    // above.
    if (kind != QuestKind::Work)
        return {{GameUtil::RewardLine(row->compensationType, "", row->compensation)}, {{ledger.upload}}};

    record->todayAchieveCount = SaturatingAdd(record->todayAchieveCount, due);
    return {{GameUtil::RewardLine("dia", "", earned)}, {{ledger.upload}}};
}

} // namespace game
