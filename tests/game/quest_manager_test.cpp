/*
 * Checks the counters of QuestManager against small hand-made tables and in a playing game.
 * QuestCounters collects the messages sent out in its members, so a test can compare them in the
 * order in which they came. The last tests use PlayingTest to see what is shown, what is saved and
 * what is still there after a restart.
 */
#include "game/data/quest_manager.h"

#include "engine/widget/inspect.h"
#include "game/data/tables/table_manager.h"
#include "tests/support/device.h"
#include "tests/support/test_world.h"

namespace game {
namespace {

using namespace QuestManager;
using testing::ElementsAre;

struct QuestCounters : WorldTest {
    QuestCounters()
    {
        // The value tells whether the points just added reached the goal; the tests below compare
        // the whole sequence.
        Subscribe<EventBus<List, bool>>(player, [this](const auto& message) { heard.push_back(message.value); });
        Subscribe(player, List::Guide, [this] { ++guideMessages; });
        Subscribe<EventBus<QuestMilestone>>(player,
                                            [this](const auto& message) { milestones.push_back(message.event); });
        tables.questData.SetCollection({{.code = "dq_1", .goal = 10}});
        tables.eventQuestData.SetCollection({{.code = "eq_7", .goal = 2}});
        // Code 2 occurs twice, as a tutorial step with a goal of 3 and as a guide step with a goal
        // of 5.
        tables.tutorialData.SetCollection(
            {{.code = "2", .goal = 3}, {.code = "34", .goal = 1}, {.code = "2", .type = "guide", .goal = 5}});
    }

    DataManager& player = *DataManager::Instance();
    Tables& tables = *TableManager::Instance();
    std::vector<bool> heard;
    int guideMessages = 0;
    std::vector<QuestMilestone> milestones;
};

TEST(QuestCodes, NameTheRowsOfTheirKind)
{
    const std::pair<std::string, std::string_view> cases[] = {
        {CodeOf(QuestType::QUEST_EQUIP_LEVEL_UP), "q_11"}, {CodeOf(QuestType::DAILY_QUEST_COMPLETE), "dq_9"},
        {CodeOf(EventQuestType::EQUIP_FORCE_GET), "eq_5"}, {CodeOf(TutorialType::TUTORIAL_LAST_NEWBIE_QUEST), "35"},
        {CodeOf(GuideType::GUIDE_STAGE_300_CLEAR), "31"},  {CodeOf(GetStatsQuestType("atk")), "q_4"},
        {CodeOf(GetStatsQuestType("criDmg")), "q_5"},      {CodeOf(GetStatsQuestType("criRate")), "q_6"},
        {CodeOf(GetStatsQuestType("soulDmg")), "q_7"},     {CodeOf(GetStatsQuestType("soulRate")), "q_8"},
        {CodeOf(GetStatsQuestType("blessDmg")), "q_9"},    {CodeOf(GetStatsQuestType("blessRate")), "q_10"},
        {CodeOf(GetStatsQuestType("hp")), "q_1"},
    };
    for (const auto& [code, wanted] : cases)
        EXPECT_EQ(code, wanted);
}

TEST_F(QuestCounters, OnlyTheKillsHaveADailyCap)
{
    // Kills take 300'000 - 299'990 = 10 of the 100 points, so progress goes from 5 to 15, and the
    // next point adds nothing. Skills pass 300'000 freely and leave todayProgress at 0.
    const auto& kills = player.questList.Add({.code = "q_1", .progress = 5, .todayProgress = 299'990});
    const auto& skills = player.questList.Add({"q_2"});
    AddQuestProgressPoint(QuestType::QUEST_MON_KILL, 100);
    AddQuestProgressPoint(QuestType::QUEST_MON_KILL, 1);
    AddQuestProgressPoint(QuestType::QUEST_SKILL_ADD, 400'000);
    AddQuestProgressPoint(QuestType::DAILY_QUEST_MON_KILL, 1);

    EXPECT_TRUE(SameFields(kills, {.code = "q_1", .progress = 15, .todayProgress = 300'000}));
    EXPECT_TRUE(SameFields(skills, {.code = "q_2", .progress = 400'000}));
    EXPECT_THAT(heard, ElementsAre(false, false, false));
}

TEST_F(QuestCounters, DailyQuestsAndMissionsStopAtTheirGoal)
{
    const auto& daily = player.questTodayList.Add({"dq_1"});
    const auto& mission = player.eventQuestTodayList.Add({"eq_7"});
    // The daily goal is 10: 8 gives false, 5 is cut to 2 and gives true, 1 gives no message. The
    // mission has a goal of 2, which 8 reaches at once, so it sends one true and then falls
    // silent. In the order of the calls that makes false, true, true.
    for (const int point : {8, 5, 1}) {
        AddQuestTodayProgressPoint(QuestType::DAILY_QUEST_MON_KILL, point);
        AddEventQuestTodayProgressPoint(EventQuestType::DAILY_QUEST_DUNGEON_RAID, point);
    }
    EXPECT_EQ(daily.progress, 10);
    EXPECT_EQ(mission.progress, 2);
    EXPECT_THAT(heard, ElementsAre(false, true, true));
}

TEST_F(QuestCounters, TheTutorialCountsUntilAllOfItIsClaimed)
{
    // The guide step stands first, so a search by code alone would find the wrong row.
    player.tutorials.Load({{"2", "guide"}, {"2"}, {"34"}});
    AddTutorialProgressPoint(TutorialType::TUTORIAL_MONSTER_KILL, 2);
    AddTutorialProgressPoint(TutorialType::TUTORIAL_MONSTER_KILL, 2);
    EXPECT_TRUE(SameFields(player.tutorials[1], {.code = "2", .progress = 3}));
    EXPECT_TRUE(milestones.empty());

    // Both tutorial rows are now claimed while the guide row is not; the next point must add no
    // third message.
    player.tutorials[1].isAchieve = player.tutorials[2].isAchieve = true;
    AddTutorialProgressPoint(TutorialType::TUTORIAL_CONNECT, 1);
    EXPECT_THAT(heard, ElementsAre(false, true));
}

TEST_F(QuestCounters, ACompleteGuideStepDoesNotReachItsGoalAgain)
{
    const auto& step = player.tutorials.Add({.code = "2", .type = "guide", .isComplete = true});
    AddGuideProgressPoint(GuideType::GUIDE_OPENING_SKILL_SPEED, 4);
    // 4 + 1 would reach the goal of 5, but a step that is already complete stays at 4 and sends no
    // second message.
    AddGuideProgressPoint(GuideType::GUIDE_OPENING_SKILL_SPEED, 1);
    EXPECT_EQ(step.progress, 4);
    EXPECT_EQ(guideMessages, 1);
    EXPECT_TRUE(milestones.empty());
}

using QuestMilestones = PlayingTest;

TEST_F(QuestMilestones, AGuideStepIsSavedAtOnceAndTheTutorialsEndIsToasted)
{
    // A thousand points reach the goal in one call. The test asks for no save, yet the restarted
    // game must find the step complete.
    AddGuideProgressPoint(GuideType::GUIDE_OPENING_PET, 1000);
    AddTutorialProgressPoint(TutorialType::TUTORIAL_CONNECT, 1000);
    RunSeconds(0.3);
    EXPECT_TRUE(IsTextShown("모든 튜토리얼을 완료하였습니다."));
    EXPECT_TRUE(AfterRestart().tutorials.Find("guide", "20")->isComplete);
}

/// A kill between two saves would leave the floor cleared and its step out of reach for good.
TEST_F(QuestMilestones, AStepArrivesInTheSaveOfWhatHasReachedIt)
{
    AddTutorialProgressPoint(TutorialType::TUTORIAL_BUILDING_10_CLEAR, 1);
    AddGuideProgressPoint(GuideType::GUIDE_BUILDING_30_STAGE_CLEAR, 1);
    // Both steps lie in the list of tutorials, so they go out under one key, ahead of the dungeon
    // in the same request.
    Saves().Send({{Upload::Dungeon}});
    RunSeconds(0.1);
    EXPECT_EQ(CountRequests("item_proc"), 1);
    EXPECT_THAT(LastKeys("item_proc"), testing::ElementsAre("tutorial", "dungeon"));
}

} // namespace
} // namespace game
