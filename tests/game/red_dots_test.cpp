/*
 * Checks when red dots are due, how the manager switches and stores them, and how badges show
 * them. The first tests call the check functions directly on a player and small hand-made tables.
 * The later ones go through RedDotNotificationManager, which announces changes on the event bus
 * and saves the lit keys as JSON. A badge shows the sum of the keys below its own name. Most
 * manager tests light dots or change the player first, then call Listen, so that only later
 * messages are recorded.
 */
#include "game/ui/red_dots.h"

#include "game/core/event_bus.h"
#include "game/core/prefs_util.h"
#include "game/data/data_manager.h"
#include "game/data/red_dot_checks.h"
#include "game/data/reward_grant.h"
#include "game/data/tables/table_manager.h"
#include "game/data/upgrade_cost.h"
#include "tests/support/test_world.h"

using namespace game;
using testing::ElementsAre;

namespace {

// The preference under which the lit keys are stored. The spelling is part of the key and must
// match the one the manager uses.
constexpr std::string_view Setting = "saved_notifiaction_data";

// Supplies tables with round numbers, so that the expected costs and goals below can be worked out
// by hand. A test that needs other rows replaces the whole collection.
struct RedDots : WorldTest {
    RedDots()
    {
        // Leaving a level costs ten times its number; the rate is full at level 5, and attack ends at 20.
        std::vector<TableData::Stats> levels;
        for (int lv = 1; lv <= 20; ++lv)
            levels.push_back(
                {.lv = lv, .atk = 1, .criRate = lv <= 5 ? lv * 10.f : 0, .atkCost = lv * 10, .criRateCost = 1});
        tables.statsData.SetCollection(levels);
        // For the passes, value1 is the progress needed per step: step 3 of the day pass needs 30,
        // and step 2 of the season pass needs stage 10.
        tables.commonData.SetCollection({{.key = "limit", .type = "system_opening", .value1 = 50},
                                         {.key = "stageUnlock", .type = "content", .value1 = 10},
                                         {.key = "pass", .type = "day", .value1 = 10},
                                         {.key = "pass", .type = "season", .value1 = 5},
                                         {.key = "pass", .type = "event", .value1 = 100}});
        tables.questData.SetCollection({{.code = "q_1", .questType = "work", .goal = 5}});
    }

    static RedDotNotificationManager& Dots() { return *RedDotNotificationManager::Instance(); }

    // The three lists run in parallel, one entry per material. The player gets an unused skill
    // opening next to a used "potential" one with the same index, so a lookup that ignores the
    // type would find the wrong row.
    void OfferSkill(std::vector<std::string> types, std::vector<std::string> codes, std::vector<double> counts)
    {
        tables.exOpenInfoData.SetCollection({{.index = 1,
                                              .type = "skill",
                                              .code = "move",
                                              .materialType = types,
                                              .material = codes,
                                              .materialCount = counts}});
        player.openingList.Load({{1, "potential", true}, {1, "skill"}});
    }

    // Records messages from this call on, as "+key" for On and "-key" for any other event. Call it
    // after the preparations whose messages should not count.
    void Listen()
    {
        Subscribe<EventBus<NotificationType, std::string>>(player, [this](const auto& message) {
            heard.push_back((message.event == NotificationType::On ? "+" : "-") + message.value);
        });
    }

    // Both references are bound after the WorldTest base is constructed and before the
    // constructor's body fills the tables.
    DataManager& player = *DataManager::Instance();
    Tables& tables = *TableManager::Instance();
    std::vector<std::string> heard;
};

TEST_F(RedDots, AnUpgradeCostsEveryLevelThatItLeaves)
{
    // Leaving levels 10 to 19 costs 100 + 110 + ... + 190 = 1450. A result of 0 means that there
    // is nothing to buy: the target lies past the last level, no levels were asked for, the rate
    // is already full, or the stat is unknown.
    EXPECT_EQ(GetUpgradeCost(tables, {"atk", 10}, 10), 1450);
    EXPECT_EQ(GetUpgradeCost(tables, {"atk", 11}, 10), 0);
    EXPECT_EQ(GetUpgradeCost(tables, {"atk", 1}, 0), 0);
    EXPECT_EQ(GetUpgradeCost(tables, {"criRate", 4}, 1), 1);
    EXPECT_EQ(GetUpgradeCost(tables, {"criRate", 4}, 2), 0);
    EXPECT_EQ(GetUpgradeCost(tables, {"criRate", 5}, 1), 0);
    EXPECT_EQ(GetUpgradeCost(tables, {"luck", 1}, 1), 0);
}

TEST_F(RedDots, GoldPointsToUnlockedStatsThatItCanPayFor)
{
    player.goods.gold = 30;
    const auto isDue = [&](GameData::Status stat, int levels) {
        player.statusList.Load({stat});
        return GetUpgradeGoldRedDotCheck(player, tables, levels);
    };
    // Two levels cost 10 + 20 = 30, exactly the gold held, while three cost 60. A cost of 0 must
    // not count as affordable, or zero levels would light the dot.
    EXPECT_TRUE(isDue({"atk", 1, true}, 2));
    EXPECT_FALSE(isDue({"atk", 1, true}, 3));
    EXPECT_FALSE(isDue({"atk", 1, true}, 0));
    EXPECT_FALSE(isDue({"atk", 1, false}, 1));
    EXPECT_TRUE(isDue({"criRate", 3, true}, 1));
    // The step from 4 to 5 still has a price of 1, but the dot already stays dark for it.
    EXPECT_FALSE(isDue({"criRate", 4, true}, 1));
}

TEST_F(RedDots, AnOpeningNeedsAllOfItsMaterials)
{
    player.goods = {.gold = 999.9, .key = 9};
    player.armorList.Add({.code = "d_item2", .count = 3});
    const auto isDue = [&](std::vector<std::string> types, std::vector<std::string> codes, std::vector<double> counts) {
        OfferSkill(types, codes, counts);
        return GetOpeningRedDotCheck(player, tables, "skill");
    };
    // The gold is not rounded up: 999.9 does not pay for 1000. It does pay for 999 in the last
    // case, where the 3 hats' worth of equipment is also met exactly.
    EXPECT_FALSE(isDue({"money"}, {"gold"}, {1000}));
    // Nine keys are held, yet a key is not accepted as a material here.
    EXPECT_FALSE(isDue({"money"}, {"dun_key"}, {1}));
    EXPECT_FALSE(isDue({"money", "equip"}, {"gold", "d_item2"}, {1, 4}));
    EXPECT_FALSE(isDue({"equip"}, {"w_item1"}, {1}));
    EXPECT_FALSE(isDue({"luck"}, {"gold"}, {1}));
    EXPECT_FALSE(isDue({"money", ""}, {"gold", "gold"}, {1, 1}));
    // The lists have different lengths, so the row is refused although its first material could be
    // paid.
    EXPECT_FALSE(isDue({"money"}, {"gold"}, {1, 1}));
    EXPECT_TRUE(isDue({"money", "luck", "equip"}, {"gold", "", "d_item2"}, {999, 1, 3}));

    // An opening that has been used is no longer due, even with all materials at hand.
    player.openingList.Find("skill", 1)->use = true;
    EXPECT_FALSE(GetOpeningRedDotCheck(player, tables, "skill"));
}

TEST_F(RedDots, SystemOpeningsWaitForTheirStageAndEndAtTheirTop)
{
    tables.systemOpenInfoData.SetCollection({{.type = "atk", .maxl_level = 2}});
    const auto isDue = [&](int stage, double soulstones, int level) {
        player.account.maxStage = stage;
        player.goods.soulstone = soulstones;
        player.systemOpeningList.Load({{"atk", true, level}});
        return GetOpeningSystemRedDotCheck(player, tables);
    };
    // The stage must exceed the limit of 50, while 300,000 soulstones are enough exactly. At level
    // 2, the row's maximum, nothing is left to open.
    EXPECT_TRUE(isDue(51, 300'000, 1));
    EXPECT_FALSE(isDue(50, 300'000, 1));
    EXPECT_FALSE(isDue(51, 299'999, 1));
    EXPECT_FALSE(isDue(51, 300'000, 2));
}

TEST_F(RedDots, EachKindOfQuestLooksAtItsOwnListAndRows)
{
    // All three rows share the code "q" and differ in their goals, so reading a goal from the
    // wrong row or table changes an answer.
    tables.questData.SetCollection(
        {{.code = "q", .questType = "work", .goal = 5}, {.code = "q", .questType = "daily_work", .goal = 6}});
    tables.eventQuestData.SetCollection({{.code = "q", .questType = "daily_event", .goal = 7}});
    const struct {
        std::string_view type;
        OwnedList<GameData::Quest>& list;
        int goal;
    } kinds[] = {{"work", player.questList, 5},
                 {"daily_work", player.questTodayList, 6},
                 {"daily_event", player.eventQuestTodayList, 7}};

    for (const auto& [type, list, goal] : kinds) {
        // The finished state comes first so that each list is left one short of its goal. In the
        // other order it would stay finished and light its kind during the next kind's turn.
        for (const int progress : {goal, goal - 1}) {
            list.Load({{.code = "q", .progress = progress}});
            for (const auto& asked : kinds)
                EXPECT_EQ(GetQuestRedDotCheck(player, tables, asked.type), asked.type == type && progress == goal)
                    << asked.type << " with " << type << " at " << progress;
        }
    }
}

TEST_F(RedDots, PassesCountThePaidRewardOnlyForThoseWhoPaid)
{
    player.dayPassStates.Add({"day", 3});
    player.passGoal.progress = 29;
    EXPECT_FALSE(GetDayPassRedDotCheck(player, tables));
    // Step 3 at 10 per step is due at 30, not at 29.
    player.passGoal.progress = 30;
    EXPECT_TRUE(GetDayPassRedDotCheck(player, tables));

    // The free reward of step 2 is already taken and stage 10 meets its goal, so only the paid
    // reward remains. It counts once seasonPass is set.
    player.seasonPassStates.Add({"season", 2, true});
    player.account.maxStage = 10;
    EXPECT_FALSE(GetSeasonPassRedDotCheck(player, tables));
    player.goods.seasonPass = 1;
    EXPECT_TRUE(GetSeasonPassRedDotCheck(player, tables));

    player.eventPassStates.Add({"event", 1});
    player.goods.eventCoin = 100;
    // The lock closes the season pass although its reward is still waiting, and it leaves the
    // event pass alone.
    player.rock.emplace().menu.emplace()[MenuLock::SEASON_PASS_LOCK] = "Y";
    EXPECT_FALSE(GetSeasonPassRedDotCheck(player, tables));
    EXPECT_TRUE(GetEventPassRedDotCheck(player, tables));
}

TEST_F(RedDots, OnlyChangesAreToldAndStored)
{
    Listen();
    Dots().OnNotification(RedDotKey::DayPass);
    Dots().OnNotification(RedDotKey::DayPass);
    Dots().OnNotification(RedDotKey::EventPass);
    // The parent key was never lit itself. Switching it off is silent and must not clear the keys
    // below it, which is why the parent still reads as active at the end.
    Dots().OffNotification("RedDot_Menu_Pass");
    Dots().OffNotification(RedDotKey::DayPass);

    EXPECT_THAT(heard, ElementsAre("+RedDot_Menu_Pass_Day", "+RedDot_Menu_Pass_Event", "-RedDot_Menu_Pass_Day"));
    EXPECT_EQ(PrefsUtil::GetString(Setting), R"({"data":["RedDot_Menu_Pass_Event"]})");
    EXPECT_TRUE(Dots().GetIconActive("RedDot_Menu_Pass"));
    EXPECT_FALSE(Dots().GetIconActive(RedDotKey::DayPass));
}

TEST(StoredRedDots, AreMendedWhenTheyAreLoaded)
{
    // Old keys without the prefix are renamed, or dropped if they have no counterpart. An entry
    // that is not a string, or text that is not JSON, empties the whole list.
    const std::pair<std::string_view, std::string_view> cases[] = {
        {R"({"data":["Menu_Post","Menu_Opening","RedDot_Skill"]})", R"({"data":["RedDot_Menu_Post","RedDot_Skill"]})"},
        {R"({"data":["RedDot_Skill",7]})", R"({"data":[]})"},
        {"{", R"({"data":[]})"},
    };
    for (const auto& [stored, mended] : cases) {
        // The manager repairs the setting when it is created, so each case needs a fresh world,
        // and the setting must be written before the first Instance call.
        TestWorld test;
        PrefsUtil::SetString(Setting, stored);
        RedDotNotificationManager::Instance();
        EXPECT_EQ(PrefsUtil::GetString(Setting), mended);
    }
}

TEST_F(RedDots, FollowRewardsAndWhatIsTakenBack)
{
    Listen();
    player.account.maxStage = 11;
    player.hatList.Add({"h_item1"});
    player.ororaList.Add({"o_item1"});
    // The second item has a list too, but no dot is expected for it. The key lights the content
    // dot because stage 11 is past the unlock stage of 10.
    const std::vector<GameData::GoodsItem> lines = {
        {"equip", "h_item1", "1"}, {"equip", "o_item1", "1"}, {"dun_key", "", "1"}};

    Dots().Refresh(GameUtil::ReceiveGoodsItems(player, tables, lines));
    // Taking the goods back turns off the dot that depended on the key, while the dot for the new
    // hat stays lit.
    Dots().Refresh(GameUtil::TakeBackGoodsItems(player, lines));
    EXPECT_THAT(heard, ElementsAre("+RedDot_Equip_Hat", "+RedDot_Menu_Content", "-RedDot_Menu_Content"));

    // The reward brings exactly the 50 that the opening costs, so Refresh has to link a currency
    // to the openings it can pay for.
    OfferSkill({"money"}, {"soul_stone"}, {50});
    Dots().Refresh(
        GameUtil::ReceiveGoodsItems(player, tables, std::vector{GameUtil::RewardLine("soul_stone", "", 50)}));
    EXPECT_EQ(heard.back(), "+RedDot_Menu_Opening_Skill");
}

TEST_F(RedDots, TheUpgradeDotFollowsTheGold)
{
    Service<UpgradeChoice>().upgradeType = 1;
    player.statusList.Add({"atk", 1, true});
    // Creates the manager, which must exist before the refreshes are published. The frame lets its
    // start settle before Listen begins to record.
    Dots();
    RunFrames(1);
    Listen();

    // One level of attack costs 10. The first 10 lights the dot, the second is no change and stays
    // silent, and 9 puts it out.
    for (const double gold : {10, 10, 9}) {
        player.goods.gold = gold;
        Publish(UI::TopGoodsRefresh);
    }
    EXPECT_THAT(heard, ElementsAre("+RedDot_Ability_Upgrade", "-RedDot_Ability_Upgrade"));
}

TEST_F(RedDots, ANewDayTouchesOnlyTheDailyDotsAndArrivingAllThatCanBeDecided)
{
    using namespace RedDotKey;
    // The three daily keys must stay in front, as the check after the daily reset compares with
    // everything from the fourth key on.
    const std::array keys{DayPass, DailyQuest, EventMission,       SeasonPass,   EventPass,        Quest,
                          Upgrade, Post,       RedDotKey::Content, OpeningSkill, OpeningPotential, OpeningSystem};
    const auto lit = [&] {
        std::vector<std::string_view> found;
        std::ranges::copy_if(keys, std::back_inserter(found), [](auto key) { return Dots().GetIconActive(key); });
        return found;
    };
    for (const std::string_view key : keys)
        Dots().OnNotification(key);

    Dots().DayResetRedDotSetting();
    EXPECT_THAT(lit(), testing::ElementsAreArray(keys.begin() + 3, keys.end()));

    // Nothing is due for this empty player, so each dot that can be worked out goes dark. The post
    // dot cannot be decided from the player's data and keeps its state.
    Dots().StartRedDotSetting();
    EXPECT_THAT(lit(), ElementsAre(Post));
}

TEST_F(RedDots, NoneLeadsToAnEventThatHasEnded)
{
    tables.eventQuestData.SetCollection({{.code = "q", .questType = "daily_event", .goal = 7}});
    player.eventQuestTodayList.Add({.code = "q", .progress = 7});
    Dots().StartRedDotSetting();
    EXPECT_TRUE(Dots().GetIconActive(RedDotKey::EventMission));

    // The quest is still finished and unclaimed. The menu lock alone has to put the dot out.
    player.rock.emplace().menu.emplace()[MenuLock::EVENT2_SEASON_PASS_LOCK] = "Y";
    Dots().StartRedDotSetting();
    EXPECT_FALSE(Dots().GetIconActive(RedDotKey::EventMission));
}

TEST_F(RedDots, ABadgeSumsUpItsKeysAndCatchesUpWhenItIsShown)
{
    // The name of the object is the key prefix that the badge sums up. IconObj comes with the
    // style.
    Object& badge = Make(R"({"children": [{"name": "RedDot_Menu_Pass", "style": "redDotBadge"}]})");
    const Object& dot = *badge.FindNamed("IconObj");
    EXPECT_FALSE(dot.IsActive());

    Dots().OnNotification(RedDotKey::DayPass);
    Dots().OnNotification(RedDotKey::SeasonPass);
    Dots().OffNotification(RedDotKey::DayPass);
    EXPECT_TRUE(dot.IsActive());

    // The last key below the badge goes out while the badge is hidden, so it has to look at the
    // state again when it is shown.
    badge.SetActive(false);
    Dots().OffNotification(RedDotKey::SeasonPass);
    badge.SetActive(true);
    EXPECT_FALSE(dot.IsActive());
}

TEST_F(RedDots, ABadgeLeadsANewcomerToTheCurrentStep)
{
    tables.tutorialData.SetCollection({{.code = "9", .goal = 2}, {.code = "9", .type = "guide", .goal = 2}});
    player.tutorials.Load({{.code = "8", .isAchieve = true}, {.code = "9"}, {.code = "9", .type = "guide"}});
    const Object& dot =
        *Make(R"({"children": [{"name": "RedDot_Equip", "style": "redDotBadge"}]})").FindNamed("IconObj");
    // No key has been lit. The badge shows because step 9 is the first one not yet achieved and
    // its goal of 2 is still open.
    EXPECT_TRUE(dot.IsActive());

    player.tutorials[1].progress = 2;
    // Changing the player sends nothing by itself. The Check message makes the badges look again.
    Publish(NotificationType::Check, std::string());
    EXPECT_FALSE(dot.IsActive());

    player.tutorials[1].isAchieve = true;
    Publish(NotificationType::Check, std::string());
    EXPECT_FALSE(dot.IsActive()) << "the guide's steps have the same codes, but other tasks";
}

TEST_F(RedDots, TheSweepLightsCompletedQuestsButLeavesClearingThemToTheirPage)
{
    // Progress counts on past each claim: 25 - 20 = 5 meets the goal of 5, so the quest is due.
    GameData::Quest& quest = player.questList.Add({.code = "q_1", .progress = 25, .achieve = 20});
    Dots().OnNotification(RedDotKey::OpeningSystem);
    Listen();
    Dots().StartOfflineDisableAndRedDotCheck();
    // The sweep spreads its checks over time, so the clock has to run before the messages are
    // compared.
    RunSeconds(7);
    EXPECT_THAT(heard, ElementsAre("+RedDot_Menu_Quest_Work", "-RedDot_Menu_Opening_System"));

    // Now 25 - 21 = 4 falls short of the goal. The sweep must leave the dot lit all the same, and
    // only the explicit Refresh clears it.
    quest.achieve = 21;
    Dots().StartSynchronousRedDotCheck();
    RunSeconds(7);
    EXPECT_TRUE(Dots().GetIconActive(RedDotKey::Quest));
    EXPECT_FALSE(Dots().Refresh(RedDotKey::Quest));
}

} // namespace
