/*
 * Makes the records that a player starts with, one list at a time, mostly with one record for each
 * row of a table. Other functions here serve players who already have records: some make a full
 * list anew and mark what earlier progress has earned, and some change the player's lists in
 * place. Those read the player's skills, dungeons, openings and account, so these must be loaded
 * first. A grade of 0 marks a job or authority slot that is still closed, and opening one gives it
 * grade 1.
 */
#include "game/data/initial_records.h"

#include "engine/base/numbers.h"
#include "game/core/constants.h"
#include "game/core/plain_text.h"
#include "game/data/quest_types.h"
#include "game/data/tables/tables.h"

#include <set>

namespace game {
namespace {

constexpr int RingPlaces = 60;
constexpr int FirstConnectRate = 20;

constexpr int Pages = 5;
constexpr int AbilitySlots = 3;
constexpr int JobSlots = 7;
constexpr int AuthoritySlots = 6;
constexpr double FirstJobAttack = 50;
constexpr int PrisonFloorForAllTitles = 60;

constexpr std::string_view Authority = "authority";
constexpr std::string_view Guide = "guide";
constexpr int BlessOpening = 4;

using namespace DBData;

/// One record for each row, of a table or of a selection from it.
template <class Record>
std::vector<Record> Each(const auto& rows, auto make)
{
    std::vector<Record> records;
    for (const auto& row : rows) {
        // A selection holds pointers to rows, and a table the rows themselves; `make` is given a
        // row either way.
        if constexpr (std::is_pointer_v<std::remove_cvref_t<decltype(row)>>)
            records.push_back(make(*row));
        else
            records.push_back(make(row));
    }
    return records;
}

std::vector<Quest> QuestsOf(const Tables& tables, std::string_view key)
{
    return Each<Quest>(tables.commonData.GetCommonData(key), [](auto& row) { return Quest{.code = row.type}; });
}

int64_t BestFloor(const PlayerData& player, std::string_view dungeon)
{
    // A dungeon without a record counts as floor 0, which is below every goal in this code.
    const Dungeon* record = player.dungeonList.Find(dungeon);
    return record ? record->maxStage : 0;
}

void OpenJobSlot(JobStatus& slot)
{
    // `IsReappraised` compares slots with what is set here, so a change of these values also
    // changes which slots count as reappraised.
    slot.type = "atk";
    slot.grade = 1;
    slot.value = FirstJobAttack;
}

void OpenAuthoritySlot(JobStatus& slot, const Tables& tables)
{
    // Slots count from 0 and the table from 1. The type has to be set first, because the basic
    // value is looked up by it.
    slot.type = tables.commonData.GetAuthorityToIndexStatusType(slot.index + 1);
    slot.grade = 1;
    const TableData::Common* basic = tables.commonData.GetAuthorityBasicStatus(slot.type);
    // A type without a basic status opens with the value 0.
    slot.value = basic ? basic->value1 : 0;
}

using enum GuideType;
using Goal = std::function<bool(const PlayerData&)>;

Goal OwnsSkill(std::string_view code)
{
    // A record alone proves nothing, since `InitSkillData` makes one for every skill; `own`
    // decides. The goal keeps only a view of the code, so the text must outlive it.
    return [code](const PlayerData& player) { return player.skillList.Find(code) && player.skillList.Find(code)->own; };
}

bool FinishedTutorial(const PlayerData& player)
{
    const Tutorial* last = player.tutorials.Find("", CodeOf(TutorialType::TUTORIAL_LAST_NEWBIE_QUEST));
    return last && last->isComplete;
}

bool OpenedPet(const PlayerData& player)
{
    return GameUtil::IsTrue(player.account.petOpen);
}

bool OpenedBless(const PlayerData& player)
{
    const Opening* opening = player.openingList.Find("potential", BlessOpening);
    // `InitOpeningData` makes records for closed openings too, so finding one is not enough.
    return opening && opening->use;
}

// The steps of the guide that leave a trace in the player's records.

/// What they ask for can be done only once.
const std::pair<GuideType, Goal> GuideGoals[] = {
    {GUIDE_NEWBIE_TUTORIAL_CLEAR, FinishedTutorial},
    {GUIDE_OPENING_SKILL_SPEED, OwnsSkill(SkillCode::Speed)},
    {GUIDE_OPENING_SKILL_SHADOW_ALTER, OwnsSkill(SkillCode::ShadowAlter)},
    {GUIDE_OPENING_SKILL_ROUND_ATTACK, OwnsSkill(SkillCode::RoundAttack)},
    {GUIDE_OPENING_PET, OpenedPet},
    {GUIDE_OPENING_BLESS, OpenedBless},
    {GUIDE_OPENING_SKILL_XLUNGE, OwnsSkill(SkillCode::XLunge)},
};

/// These ask for a floor, which can be cleared only once too.
struct GuideFloor {
    GuideType step;
    std::string_view dungeon;
    int floor;
};
constexpr GuideFloor GuideFloors[] = {
    {GUIDE_PRISON_10_STAGE_CLEAR, "prison", 10},
    {GUIDE_BUILDING_30_STAGE_CLEAR, "building", 30},
    {GUIDE_BUILDING_40_STAGE_CLEAR, "building", 40},
};

/// These ask for a stage, which can be cleared again at any time.
constexpr std::pair<GuideType, int> GuideStages[] = {
    {GUIDE_STAGE_100_CLEAR, 100}, {GUIDE_STAGE_150_CLEAR, 150}, {GUIDE_STAGE_190_CLEAR, 190},
    {GUIDE_STAGE_240_CLEAR, 240}, {GUIDE_STAGE_260_CLEAR, 260}, {GUIDE_STAGE_300_CLEAR, 300},
};

bool HasDoneOnce(const PlayerData& player, std::string_view guideStep)
{
    return std::ranges::any_of(
        GuideGoals, [&](const auto& goal) { return CodeOf(goal.first) == guideStep && goal.second(player); });
}

/// 0 while the floor that the step asks for is the next to be cleared, and negative for steps that ask for none.
int64_t FloorsAbove(const PlayerData& player, std::string_view guideStep)
{
    // For the step of prison floor 10, a best floor of 12 gives 2 and one of 7 gives -3. Steps
    // without a floor give -1, so that callers who test for 0 or more pass them over.
    const GuideFloor* goal = std::ranges::find(GuideFloors, guideStep, [](auto& row) { return CodeOf(row.step); });
    return goal == std::end(GuideFloors) ? -1 : BestFloor(player, goal->dungeon) - goal->floor;
}

bool HasReachedStage(const PlayerData& player, std::string_view guideStep)
{
    return std::ranges::any_of(GuideStages, [&](const auto& goal) {
        return CodeOf(goal.first) == guideStep && player.account.maxStage >= goal.second;
    });
}

} // namespace

std::vector<Gear> InitGearData(const Tables& tables, std::string_view key)
{
    // Only the value 1 grants something: the first one tells whether the item is owned, the second
    // whether it is in use.
    return Each<Gear>(tables.commonData.GetCommonData(key),
                      [](auto& row) { return Gear{.code = row.type, .own = row.value1 == 1, .use = row.value2 == 1}; });
}

std::vector<Ring> InitRingData()
{
    // The round brackets matter: they make 60 default rings, with no table behind them.
    return std::vector<Ring>(RingPlaces);
}

std::vector<Artifact> InitArtifactData(const Tables& tables)
{
    return Each<Artifact>(tables.artifactInfoData2,
                          [](auto& row) { return Artifact{row.index, row.category, row.artifactType}; });
}

std::vector<Costume> InitCostumeData(const Tables& tables)
{
    return Each<Costume>(tables.costumeData, [](auto& row) { return Costume{row.type, row.code, row.order}; });
}

std::vector<Skill> InitSkillData(const Tables& tables)
{
    // The table can have a row for each level of a skill. Keeping to level 1 gives one record for
    // each skill.
    return Each<Skill>(tables.skillInfoData.Where(&TableData::SkillInfo::level, 1),
                       [](auto& row) { return Skill{.code = row.code, .order = row.skillOrder}; });
}

std::vector<PetSkill> InitPetData(const Tables& tables)
{
    return Each<PetSkill>(tables.petSkillInfoData, [](auto& row) { return PetSkill{.code = row.code, .level = 1}; });
}

std::vector<Status> InitStatusData()
{
    return {{"atk", 1, true}, {"criDmg", 1, true}, {"criRate", 1, true}, {"soulDmg", 1},
            {"soulRate", 1},  {"blessDmg", 1},     {"blessRate", 1}};
}

std::vector<Book> InitBookData(const Tables& tables)
{
    return Each<Book>(tables.monsterInfoData, [](auto& row) { return Book{.code = row.code}; });
}

std::vector<Connect> InitConnectData(const Tables& tables)
{
    return Each<Connect>(tables.ConnectList(),
                         [](auto& row) { return Connect{.type = row.type, .successRate = FirstConnectRate}; });
}

std::vector<JobStatus> InitJobData(const Tables& tables)
{
    std::vector<JobStatus> slots;
    // Five pages of seven slots make 35 closed job slots. Their category stays empty, which is how
    // the rest of this code tells them from authority slots.
    for (int page = 0; page < Pages; ++page)
        for (int index = 0; index < JobSlots; ++index)
            slots.push_back({.tabNo = page, .index = index});
    // Authority slots exist on page 0 only. They get their type at once, but neither grade nor
    // value until they are opened.
    for (int index = 0; index < AuthoritySlots; ++index)
        slots.push_back({std::string(Authority), 0, index, tables.commonData.GetAuthorityToIndexStatusType(index + 1)});
    return slots;
}

std::vector<AbilityStatus> InitAbilityData()
{
    std::vector<AbilityStatus> slots;
    for (int page = 0; page < Pages; ++page)
        for (int index = 0; index < AbilitySlots; ++index)
            slots.push_back({.tabNo = page, .index = index});
    return slots;
}

std::vector<Opening> InitOpeningData(const Tables& tables, const PlayerData& player)
{
    std::vector<Opening> openings;
    for (const TableData::ExOpenInfo& row : tables.exOpenInfoData) {
        // An opening for a skill starts as used if the player has that skill above level 0, so the
        // skills must be there first. Those of type "potential" start unused, and rows of other
        // types are left out.
        const Skill* skill = row.type == "skill" ? player.skillList.Find(row.code) : nullptr;
        if (row.type == "skill" || row.type == "potential")
            openings.push_back({row.index, row.type, skill && skill->level > 0});
    }
    return openings;
}

std::vector<SystemOpening> InitSystemOpeningData(const Tables& tables)
{
    return Each<SystemOpening>(tables.systemOpenInfoData, [](auto& row) { return SystemOpening{.type = row.type}; });
}

std::vector<Quest> InitQuestData(const Tables& tables)
{
    return QuestsOf(tables, "initQuest");
}

std::vector<Quest> InitQuestTodayData(const Tables& tables)
{
    return QuestsOf(tables, "initQuestToday");
}

std::vector<Quest> InitEventQuestTodayData(const Tables& tables)
{
    return Each<Quest>(tables.eventQuestData, [](auto& row) { return Quest{.code = row.code}; });
}

std::vector<PassState> InitPassStates(const Tables& tables, std::string_view pass)
{
    return Each<PassState>(tables.passInfoData.Where(&TableData::PassInfo::code, pass),
                           [](auto& row) { return PassState{row.code, row.index}; });
}

std::vector<Attend> InitAttendance(const Tables& tables)
{
    // Only the first day can be claimed at the start.
    return Each<Attend>(tables.attendanceInfoData,
                        [](auto& row) { return Attend{.index = row.index, .isEnabled = row.index == 1}; });
}

std::vector<Tutorial> InitTutorialData(const Tables& tables)
{
    return Each<Tutorial>(tables.tutorialData, [](auto& row) { return Tutorial{row.code, row.type}; });
}

std::vector<Dungeon> InitDungeonData(const Tables& tables)
{
    return Each<Dungeon>(tables.commonData.GetCommonData("initDungeon"), [](auto& row) {
        // The first floor fills both numbers of the record, so a new player's best floor is the
        // one to begin with.
        const int first = Saturate<int>(row.value1);
        return Dungeon{row.type, first, first};
    });
}

std::vector<DailyResetDungeon> InitDailyResetDungeonData(const Tables& tables)
{
    return Each<DailyResetDungeon>(tables.commonData.GetCommonData("initDailyDungeon"), [](auto& row) {
        return DailyResetDungeon{row.condition1, row.type, Saturate<int>(row.value1), 1};
    });
}

std::vector<JobStatus> InitNewJobData(const Tables& tables, const PlayerData& player)
{
    std::set<int> heldPages;
    bool holdsTitles = false;
    int lastOpenIndex = -1;
    for (const JobStatus& held : player.jobStatusList) {
        holdsTitles |= held.category == Authority;
        if (held.category.empty()) {
            heldPages.insert(held.tabNo);
            // The last open slot in list order counts, on whichever page it lies, and not the
            // highest. It stays at -1 if none is open, and then no slot is opened below.
            lastOpenIndex = held.grade > 0 ? held.index : lastOpenIndex;
        }
    }

    std::vector<JobStatus> slots = InitJobData(tables);
    for (JobStatus& slot : slots) {
        // A page that the player lacks is opened as far as the others: with a last open index of
        // 2, its slots 0, 1 and 2 are opened. Slots of pages already held stay in the result as
        // closed ones.
        if (slot.category.empty() && !heldPages.contains(slot.tabNo) && slot.index <= lastOpenIndex)
            OpenJobSlot(slot);
        // Both are needed: a player who holds some authority slots already, and a best prison
        // floor of 60 or more.
        if (slot.category == Authority && holdsTitles && BestFloor(player, "prison") >= PrisonFloorForAllTitles)
            OpenAuthoritySlot(slot, tables);
    }
    return slots;
}

std::vector<Tutorial> InitNewTutorialData(const Tables& tables, const PlayerData& player)
{
    std::vector<Tutorial> steps = InitTutorialData(tables);
    // This has to come before the partition, or steps of other types would land among the guide
    // steps and be judged as such.
    std::erase_if(steps, [](const Tutorial& step) { return !step.type.empty() && step.type != Guide; });
    // The partition moves steps without a type to the front and returns the rest, which are the
    // guide steps. Only those are judged; the others keep their defaults. Both groups stay in
    // table order.
    for (Tutorial& step : std::ranges::stable_partition(steps, &std::string::empty, &Tutorial::type)) {
        // A best floor equal to the goal is enough here, while `CatchUpWithSteps` asks for a
        // higher one. Stages count here only.
        step.isComplete =
            HasDoneOnce(player, step.code) || HasReachedStage(player, step.code) || FloorsAbove(player, step.code) >= 0;
        step.progress = step.isComplete;
    }
    return steps;
}

bool CatchUpWithSteps(PlayerData& player)
{
    bool hasChanged = false;
    // Steps that ask for a stage are left alone, as the player can still clear the stage again.
    // Completed steps are skipped, so a second call finds nothing to change.
    for (Tutorial& step : player.tutorials)
        if (step.type == Guide && !step.isComplete &&
            (HasDoneOnce(player, step.code) || FloorsAbove(player, step.code) > 0)) {
            step.isComplete = hasChanged = true;
            step.progress = 1;
        }

    // This step has no type, so the loop above passes it over. It only gets its progress, and
    // `isComplete` is left as it is.
    Tutorial* firstOpening = player.tutorials.Find("", CodeOf(TutorialType::TUTORIAL_SKILL_OPENING));
    if (firstOpening && !firstOpening->isAchieve && firstOpening->progress == 0 && OwnsSkill(SkillCode::Move)(player))
        hasChanged = firstOpening->progress = 1;
    // True if any record was changed, whether by the loop or by the step after it.
    return hasChanged;
}

void InitJobReplaceData(PlayerData& player, int64_t index)
{
    // `index` counts from 1 here: 3 opens the slot with index 2, on every page. Slots with a grade
    // are skipped, so what they have rolled is kept. The sum is made in 64 bits, so it cannot
    // overflow.
    for (JobStatus& slot : player.jobStatusList)
        if (slot.category.empty() && slot.index + int64_t{1} == index && slot.grade == 0)
            OpenJobSlot(slot);
}

bool IsReappraised(const JobStatus& slot)
{
    // A freshly opened slot serves as the measure, so the comparison follows `OpenJobSlot`. The
    // grade is not compared: a slot with the opening type and value counts as untouched at any
    // grade.
    JobStatus opened;
    OpenJobSlot(opened);
    return slot.grade > 0 && std::tie(slot.type, slot.value) != std::tie(opened.type, opened.value);
}

void InitAuthorityReplaceData(PlayerData& player, const Tables& tables, int64_t index)
{
    // `index` is compared with the slot's own here, which counts from 0, unlike in
    // `InitJobReplaceData`.
    for (JobStatus& slot : player.jobStatusList)
        if (slot.category == Authority && slot.index == index && slot.grade == 0) {
            OpenAuthoritySlot(slot, tables);
            // Rounds to the precision of a float, so 0.1 becomes about 0.100000001.
            // `InitNewJobData` keeps the value as the table has it.
            slot.value = static_cast<float>(slot.value);
        }
}

void InitAbilityReplaceData(PlayerData& player)
{
    player.abilityStatus.step = 0;
    player.abilityStatus.exp = 0;
    // The slot is built anew, so whatever is not named here falls back to its default. Page and
    // index are carried over, as they say which slot it is.
    for (AbilityStatus& slot : player.abilityStatus.data)
        slot = {.tabNo = slot.tabNo, .index = slot.index, .type = "atk", .grade = 1};
}

} // namespace game
