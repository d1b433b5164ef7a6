/*
 * Adds reported progress to the player's quests and tutorial steps and then publishes the change.
 * The functions that add points turn their type into a code, look up its record and return quietly
 * where there is none. Daily quests and steps stop at the goal in their table row, while the plain
 * quests have no goal here and run on. Records are changed before the announcement, so listeners
 * already see the new progress.
 */
#include "game/data/quest_manager.h"

#include "engine/base/numbers.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"

namespace game::QuestManager {
namespace {

constexpr int64_t MostKillsOfADay = 300'000;

// The types of the steps.
constexpr std::string_view Newcomer = "";
constexpr std::string_view Guide = "guide";

const std::map<std::string_view, QuestType> StatQuests = {
    {"atk", QuestType::QUEST_STATS_ATK_UP},
    {"criDmg", QuestType::QUEST_STATS_CRI_DMG_UP},
    {"criRate", QuestType::QUEST_STATS_CRI_RATE_UP},
    {"soulDmg", QuestType::QUEST_STATS_SOUL_DMG_UP},
    {"soulRate", QuestType::QUEST_STATS_SOUL_RATE_UP},
    {"blessDmg", QuestType::QUEST_ID_BLESS_DMG_UP},
    {"blessRate", QuestType::QUEST_STATS_BLESS_RATE_UP},
};

/// Listeners run inside the call, and their failure must not reach whoever has reported the progress.
void Announce(auto... message)
{
    try {
        Publish(message...);
    } catch (const std::exception& error) {
        LogError("Announcing quest progress: {}", error.what());
    }
}

void CountTowardsGoal(OwnedList<GameData::Quest>& quests, const TableData::QuestData& table, const std::string& code,
                      int point, List list)
{
    GameData::Quest* quest = quests.Find(code);
    const TableData::Quest* row = table.GetQuestData(code);
    // A quest that stands at its goal is left alone, so its listeners aren't told again with every
    // further point.
    if (!quest || !row || quest->progress == row->goal)
        return;

    // At 8 of 10, 5 points make min(13, 10) = 10, and the announcement says that the goal is
    // reached.
    quest->progress = std::min<int64_t>(SaturatingAdd<int64_t>(quest->progress, point), row->goal);
    Announce(list, quest->progress == row->goal);
}

/// A step that still counts.
struct OpenStep {
    DBData::Tutorial& record;
    int goal;

    bool IsReachedWith(int point) const { return SaturatingAdd(record.progress, point) >= goal; }
    void Add(int point) const { record.progress = std::min(SaturatingAdd(record.progress, point), goal); }
};

std::optional<OpenStep> FindOpenStep(std::string_view type, const std::string& code)
{
    OwnedList<DBData::Tutorial>& steps = DataManager::Instance()->tutorials;
    // Spares both lookups once every step of this type is achieved.
    if (std::ranges::none_of(steps, [&](const auto& step) { return step.type == type && !step.isAchieve; }))
        return std::nullopt;

    DBData::Tutorial* step = steps.Find(type, code);
    const TableData::Tutorial* row = TableManager::Instance()->tutorialData.Find(type, code);
    if (!step || !row || step->progress == row->goal)
        return std::nullopt;
    return OpenStep{*step, row->goal};
}

} // namespace

void AddQuestProgressPoint(QuestType questType, int point)
{
    GameData::Quest* quest = DataManager::Instance()->GetQuestInfo(CodeOf(questType));
    if (!quest)
        return;

    int64_t counted = point;
    if (questType == QuestType::QUEST_MON_KILL) {
        // Only what is left of the day's allowance counts: at 299,990, a report of 25 adds 10. The
        // clamp keeps that allowance between 0 and the maximum even if the stored count lies
        // outside.
        counted = std::min(counted, MostKillsOfADay - std::clamp<int64_t>(quest->todayProgress, 0, MostKillsOfADay));
        quest->todayProgress += counted;
    }
    quest->progress = SaturatingAdd(quest->progress, counted);
    Announce(List::Quest, false);
}

void AddQuestTodayProgressPoint(QuestType questType, int point)
{
    CountTowardsGoal(DataManager::Instance()->questTodayList, TableManager::Instance()->questData, CodeOf(questType),
                     point, List::Quest);
}

void AddEventQuestTodayProgressPoint(EventQuestType questType, int point)
{
    DataManager& player = *DataManager::Instance();
    if (!player.IsMenuLock(MenuLock::EVENT2_SEASON_PASS_LOCK))
        CountTowardsGoal(player.eventQuestTodayList, TableManager::Instance()->eventQuestData, CodeOf(questType), point,
                         List::EventQuest);
}

void AddTutorialProgressPoint(TutorialType tutorialType, int point)
{
    const std::optional<OpenStep> step = FindOpenStep(Newcomer, CodeOf(tutorialType));
    if (!step)
        return;

    // Asked before Add, since afterwards the points would count twice: at 3 of 10, 4 points make
    // 7, and asking then would see 11.
    const bool isReached = step->IsReachedWith(point);
    step->Add(point);
    Announce(List::Tutorial, isReached);
    if (isReached && tutorialType == TutorialType::TUTORIAL_CONNECT)
        Announce(QuestMilestone::TutorialFinished);
}

void AddGuideProgressPoint(GuideType guideType, int point)
{
    const std::optional<OpenStep> step = FindOpenStep(Guide, CodeOf(guideType));
    if (!step)
        return;

    const bool isReached = step->IsReachedWith(point);
    // A step already marked complete can still have progress below its goal. It must not announce
    // its completion a second time.
    if (isReached && step->record.isComplete)
        return;

    step->Add(point);
    if (isReached) {
        // Set before the milestone goes out, so that a listener finds the step complete.
        step->record.isComplete = true;
        Announce(QuestMilestone::GuideStepCompleted);
    }
    Announce(List::Guide);
}

QuestType GetStatsQuestType(std::string_view statsType)
{
    const auto found = StatQuests.find(statsType);
    // An unknown name gives the enum's zero value, not an error.
    return found == StatQuests.end() ? QuestType{} : found->second;
}

} // namespace game::QuestManager
