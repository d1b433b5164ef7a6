/*
 * Plays through the pages where upgrades are bought and checks that combat power, quest counters,
 * red dots, prices and rows follow. The fixture loads its player and delays the item_proc request,
 * so what a test sees at once comes from the client's own data. Gain compares the power before and
 * after some commands, while Count and IsLit read a counter and a dot. Some tests write to
 * DataManager or add layout files before a page opens, so that the page is built from them.
 */
#include "engine/widget/graphic.h"
#include "engine/widget/inspect.h"
#include "engine/widget/list_view.h"
#include "engine/widget/look.h"
#include "game/core/constants.h"
#include "game/core/event_bus.h"
#include "game/data/data_manager.h"
#include "game/data/quest_types.h"
#include "game/data/tables/table_manager.h"
#include "game/startup/boot.h"
#include "game/ui/red_dots.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"
#include "tests/support/driven.h"

namespace game {
namespace {

using testing::ElementsAre;
using enum QuestType;
using enum TutorialType;
using enum GuideType;

/// A rich player whose saves take long, so that nothing here can be the work of a reply.
struct Purchases : DrivenTest {
    Purchases() : DrivenTest(game::Boot)
    {
        // Tests that go on past a save play mend and then run 9, longer than the 8 set here.
        Play({"player tests/players/spender.json", "go BattleScene", "run 1", "delay item_proc 8 -1"});
    }

    void OpenFromMenu(std::string_view popup)
    {
        Play({"tap MenuBtn", "run 0.5", fmt::format("tap SubMenu/{}", popup), "run 0.3"});
    }

    /// What the combat power has gained by these commands.
    double Gain(std::initializer_list<std::string_view> commands)
    {
        // The short run lets the purchases reach the power before it is read again. A refused
        // purchase gives a gain of exactly 0.
        const double before = DataManager::Attr().PowerDmg();
        Play(commands);
        Do("run 0.1");
        return DataManager::Attr().PowerDmg() - before;
    }

    // Tutorial and guide steps share one list and are told apart by the first argument of Find,
    // since the same code can stand for one of each. The row must exist for the loaded player, as
    // the result is dereferenced at once.
    static int64_t Count(QuestType quest) { return DataManager::Instance()->GetQuestInfo(CodeOf(quest))->progress; }
    static int Count(TutorialType step) { return DataManager::Instance()->tutorials.Find("", CodeOf(step))->progress; }
    static int Count(GuideType step)
    {
        return DataManager::Instance()->tutorials.Find("guide", CodeOf(step))->progress;
    }
    static bool IsLit(std::string_view key) { return RedDotNotificationManager::Instance()->GetIconActive(key); }
};

TEST_F(Purchases, NothingIsBoughtUnderABoxThatOpensDuringAHold)
{
    Play({"tap Shortcuts/Stats", "run 0.4"});
    // The box opens 0.3 into a hold of 2. The press itself buys one level, and no repeat may
    // follow under the box, although a hold of 0.62 is enough for two levels in the next test.
    UIManager::Instance()->ShowStringMessageBox({Raw("News")}, 0.3);
    Do("hold StatsItem[1]/Buy 2");
    EXPECT_EQ(Count(QUEST_STATS_ATK_UP), 1);
}

TEST_F(Purchases, GoldStatsCountTheirLevelsAndTheirDotFollowsTheStep)
{
    Play({"tap Shortcuts/Stats", "run 0.4"});
    EXPECT_GT(Gain({"hold StatsItem[1]/Buy 0.62"}), 0);
    EXPECT_EQ(std::tuple(Count(QUEST_STATS_ATK_UP), Count(TUTORIAL_ATK_UPGRADE)), std::tuple(2, 2));
    EXPECT_GT(Gain({"tap By10", "tap StatsItem[3]/Buy"}), 0);
    EXPECT_EQ(std::tuple(Count(QUEST_STATS_ATK_UP), Count(QUEST_STATS_CRI_DMG_UP)), std::tuple(2, 10));

    // 100 gold pays for one level but not for a hundred, so the dot goes out with the change of
    // step alone, while the purse stays as it is.
    DataManager::Instance()->goods.gold = 100;
    Do("tap By1");
    EXPECT_TRUE(IsLit(RedDotKey::Upgrade));
    Do("tap By100");
    EXPECT_FALSE(IsLit(RedDotKey::Upgrade));

    EXPECT_EQ(Gain({"tap StatsItem[1]/Buy"}), 0);
    // The quest stays at 2 because nothing was bought, while the tutorial stands at 5, so the two
    // do not count the same things.
    EXPECT_EQ(std::tuple(Count(QUEST_STATS_ATK_UP), Count(TUTORIAL_ATK_UPGRADE)), std::tuple(2, 5));
}

TEST_F(Purchases, APageThatSlidesAwayBuysNoMore)
{
    Play({"tap Shortcuts/Stats", "run 0.4"});
    const Vec2 button = PressPoint(FindOnScreen("StatsItem[1]/Buy"));
    // A bare Down leaves the button pressed while the back key arrives. The point is taken
    // beforehand, as the page moves afterwards.
    Send(PointerEvent{PointerEvent::Kind::Down, button});
    Play({"run 1", "key back"});
    const int64_t bought = Count(QUEST_STATS_ATK_UP);
    Do("run 0.2");
    // The page must still be sliding here; once it was gone, an unchanged count would show
    // nothing.
    EXPECT_TRUE(FindOnScreen("SidePageStats").IsActive());
    EXPECT_EQ(Count(QUEST_STATS_ATK_UP), bought);
}

TEST_F(Purchases, PricesAreGreyForAsLongAsThePurseIsTooSmall)
{
    const auto isGrey = [](std::string_view price) {
        return FindOnScreen(price).Get<Panel>()->style == *Look::Named("greyButton").panel;
    };
    DataManager::Instance()->goods.diamond = 600;
    Play({"tap Store", "run 0.3"});
    EXPECT_FALSE(isGrey("Crate1/Normal"));
    EXPECT_TRUE(isGrey("Crate1/Advanced"));

    Play({"tap GameTab", "run 0.3"});
    EXPECT_TRUE(isGrey("Product103/PriceTxt"));
    DataManager::Instance()->goods.diamond = 5000;
    Publish(UI::TopGoodsRefresh);
    EXPECT_FALSE(isGrey("Product103/PriceTxt"));
}

TEST_F(Purchases, JobsAndTitlesCountTheirStepsAndTakeEffectAtOnce)
{
    Play({"tap Shortcuts/Stats", "run 0.4", "tap JobTab", "delay user_proc 8"});
    EXPECT_GT(Gain({"tap Pages/Preset2"}), 0);
    Play({"tap JobItem[1]", "hold Reappraise 0.1"});
    EXPECT_EQ(Count(TUTORIAL_JOB_UPGRADE), 1);

    EXPECT_EQ(Count(GUIDE_AUTHORITY), 0);
    EXPECT_GT(Gain({"tap TitleTab", "tap JobItem[2]", "hold Reappraise 0.1", "run 0.3", "tap Ok"}), 0);
    EXPECT_EQ(Count(GUIDE_AUTHORITY), 1);
}

TEST_F(Purchases, TheFirstRankAndTitleHaveARowOfTheirOwn)
{
    // The file takes over the JobItem layout and adds a child named Crown, which marks the rows
    // built from it. It has to be there before the page opens and builds its rows.
    Service<Assets>().AddFile("FirstJobItem.json",
                              R"({"use": "JobItem", "children": [{"name": "Crown", "Label": {"text": "1"}}]})");
    Play({"tap Shortcuts/Stats", "run 0.4"});
    for (const std::string tab : {"JobTab", "TitleTab"}) {
        Play({"tap " + tab, "read JobItem[1]/Crown"});
        EXPECT_THROW(Do("read JobItem[2]/Crown"), std::runtime_error);
    }
}

TEST_F(Purchases, SomeGearAndArtifactsHaveARowOfTheirOwn)
{
    // Only the first entry names std::pair: bare braces give the compiler nothing to deduce from,
    // so the others take their type from it.
    for (const auto& [own, usual] : {std::pair("LastEquipItem", "EquipItem"),
                                     {"FirstArtifactItem", "ArtifactItem"},
                                     {"PowderArtifactItem", "ArtifactItem"}})
        Service<Assets>().AddFile(
            fmt::format("{}.json", own),
            fmt::format(R"({{"use": "{}", "children": [{{"name": "Crown", "Label": {{"text": "1"}}}}]}})", usual));
    const auto crowned = [](std::string_view path) {
        ListView& list = *FindOnScreen(path).Get<ListView>();
        std::vector<int> items;
        for (int i = 0; i < list.Count(); ++i) {
            // Scrolling comes first so that the item has a row, as the result of RowOf is
            // dereferenced at once. The numbers collected count from 0.
            list.ScrollToItem(i);
            if (list.RowOf(i)->FindNamed("Crown"))
                items.push_back(i);
        }
        return items;
    };

    Play({"tap Equip", "run 0.4"});
    EXPECT_THAT(crowned("WeaponList"), ElementsAre(24, 25, 26, 27));
    Do("tap OroraTab");
    EXPECT_THAT(crowned("OroraList"), ElementsAre());
    Play({"key back", "run 0.5"});
    OpenFromMenu("Opening");
    Do("tap Tabs/Artifacts");
    EXPECT_THAT(crowned("ArtifactPage/Artifacts"), ElementsAre(16));
    Do("tap RaidArtifacts");
    EXPECT_THAT(crowned("RaidArtifactPage/Artifacts"), ElementsAre(0, 4));
}

TEST_F(Purchases, LayoutsSetTheColoursOfMonstersAndSystems)
{
    const auto repaint = [](std::string_view list, std::string_view row, std::string_view colours) {
        // The file gives the row's own component new colours. Naming it as the row and setting the
        // same count again makes the list rebuild its rows. Both calls use the name Painted, so
        // the second replaces the file of the first.
        Service<Assets>().AddFile("Painted.json", fmt::format(R"({{"use": "{0}", "{0}": {{{1}}}}})", row, colours));
        ListView& view = *FindOnScreen(list).Get<ListView>();
        view.row = "Painted";
        view.SetCount(view.Count());
        return &view;
    };
    const auto tint = [](const ListView* view, int item, std::string_view picture) {
        return view->RowOf(item)->FindNamed(picture)->Get<Image>()->shade.tint;
    };
    const Tables& tables = *TableManager::Instance();
    DataManager& player = *DataManager::Instance();

    GameData::Book& second = *player.bookList.Find(tables.monsterInfoData.Rows()[4].code);
    second.level = second.count = 1;
    OpenFromMenu("Book");
    Do("tap BookItem[4]");
    const ListView* monsters = repaint("Monsters", "BookItem", R"("enableChoiceColor": "#010000",
        "enableNotChoiceColor": "#020000", "disableColor": "#030000")");
    // Three states give three colours. Item 3 is the one tapped as BookItem[4], since paths count
    // from 1, and gets (3 - 2) << 16, or #010000; item 4, given a level above, gets #020000; item
    // 5 is left as it was and gets #030000.
    for (const int item : {3, 4, 5})
        EXPECT_EQ(tint(monsters, item, "MonImg"), Color::Rgb((item - 2) << 16)) << item;

    Play({"key back", "run 0.5"});
    GameData::SystemOpening& first = *player.systemOpeningList.Find(tables.systemOpenInfoData.Rows()[0].type);
    first.use = true;
    first.level = 1;
    OpenFromMenu("Opening");
    Do("tap Systems");
    const ListView* systems = repaint("SystemList", "SystemOpeningItem", R"("imgEnableColor": "#010000",
        "imgDisableColor": "#020000", "txtEnableColor": "#030000", "txtDisableColor": "#040000")");
    // Item 0 was opened above: its picture gets #010000 and its text #030000. Item 1 gets the
    // colours for disabled, #020000 and #040000.
    for (const int item : {0, 1}) {
        EXPECT_EQ(tint(systems, item, "SystemImg"), Color::Rgb((item + 1) << 16));
        EXPECT_EQ(systems->RowOf(item)->FindNamed("StatsTxt")->Get<Label>()->style.color, Color::Rgb((item + 3) << 16));
    }
}

TEST_F(Purchases, APresetsTabKeepsItsPresetWhereverItStands)
{
    const auto tapThird = [this](const std::string& tabs) {
        // Moving Preset1 to the end shifts Preset3 from third to second place. A tab that went by
        // its place would then choose page 1, where the checks below want 2.
        FindOnScreen(tabs + "/Preset1").SetSiblingIndex(SIZE_MAX);
        const std::string third = tabs + "/Preset3";
        EXPECT_THAT(Play({"run 0.1", "tap " + third, "run 0.1", "read " + third}), testing::EndsWith("on"));
    };
    DataManager& player = *DataManager::Instance();
    player.skillList[0].level = 1;
    Play({"tap Shortcuts/Stats", "run 0.4", "tap CoreTab"});
    tapThird("Pages");
    EXPECT_EQ(player.abilityPage, 2);
    Do("tap JobTab");
    tapThird("Pages");
    EXPECT_EQ(player.account.jobPage, 2);

    Play({"key back", "run 0.5", "tap Shortcuts/Skill", "run 0.5", "tap SkillItem[1]", "run 0.3", "tap RegisterBtn",
          "run 0.3"});
    tapThird("PopupSkillRegist");
    Do("tap PopupSkillRegist/Slot1");
    EXPECT_EQ(std::ranges::count(player.skillList, 1, &GameData::Skill::slot3), 1);
}

TEST_F(Purchases, WhoeverHoldsOnHearsThatTheLastLevelIsReached)
{
    DataManager& player = *DataManager::Instance();
    player.goods.gold = 1e30;
    player.goods.moonstone = 10'000;
    // One level is left on each, so the hold runs into the limit after a single purchase. Ample
    // gold and moonstone and a success rate of 100 keep anything else from ending it.
    player.statusList.Find("criRate")->level = IntDefine::MaxRateStatsLevel - 1;
    player.connectList.Find("conect0")->level = IntDefine::MaxConnectLevel - 1;
    player.connectList.Find("conect0")->successRate = 100;
    Play({"tap Shortcuts/Stats", "run 0.4", "hold StatsItem[2]/Buy 1",
          "until \"The highest level has been reached.\" 0"});
    EXPECT_THROW(Do("read StatsItem[2]/Buy"), std::runtime_error);
    Play({"tap ConnectorTab", "hold ConectItem[1]/Buy 1", "until \"This is the highest level.\" 0"});
    EXPECT_THROW(Do("read ConectItem[1]/Buy"), std::runtime_error);
}

TEST_F(Purchases, CoresAndTheConnectorCountTheirSteps)
{
    Play({"tap Shortcuts/Stats", "run 0.4", "tap CoreTab", "hold Reappraise 0.1", "run 0.1"});
    EXPECT_EQ(Count(GUIDE_ABILITY_ONE_CHALLENGE), 1);

    EXPECT_GT(Gain({"tap ConnectorTab", "tap ConectItem[1]/Buy"}), 0);
    EXPECT_EQ(Count(TUTORIAL_CONNECT), 1);
}

TEST_F(Purchases, AnOpeningCountsTheMaterialsThatDropBehindIt)
{
    Do("key q");
    OpenFromMenu("Opening");
    EXPECT_EQ(Do("read OpeningItem[4]/Material1/CountTxt"), "0/2");
    // No event follows this write, so the open popup has to notice the new count by itself within
    // the run of 5.
    DataManager::Instance()->hatList.Find("h_item4")->count = 2;
    EXPECT_EQ(Play({"run 5", "read OpeningItem[4]/Material1/CountTxt"}), "2/2");
}

TEST_F(Purchases, APageWithoutSkillsAsksTheServerForThem)
{
    // The delay is lifted first, since this test waits for a reply. Once the empty list is
    // published the row is missing and the read throws; half a second later the server's answer
    // has filled it.
    Play({"mend", "player tests/players/legend.json", "restart", "go BattleScene", "tap Shortcuts/Skill", "run 0.5"});
    DataManager::Instance()->skillList = {};
    Publish(List::Skill);
    EXPECT_THROW(Do("read SkillItem[1]"), std::runtime_error);
    Play({"run 0.5", "read SkillItem[1]"});
}

TEST_F(Purchases, ASkillCountsFromItsOpeningToItsSlot)
{
    OpenFromMenu("Opening");
    EXPECT_FALSE(IsLit(RedDotKey::Skill));
    EXPECT_GT(Gain({"tap OpeningItem[2]/OpeningUseBtn"}), 0);
    EXPECT_EQ(std::tuple(Count(QUEST_SKILL_ADD), Count(TUTORIAL_SKILL_OPENING)), std::tuple(1, 1));
    EXPECT_TRUE(IsLit(RedDotKey::Skill));

    Play({"mend", "run 9", "key back", "run 0.5", "tap Shortcuts/Skill", "run 0.5", "tap SkillItem[1]", "run 0.3"});
    EXPECT_GT(Gain({"tap EnhanceBtn"}), 0);
    Play({"tap RegisterBtn", "run 0.3", "tap PopupSkillRegist/Slot1"});
    EXPECT_EQ(std::tuple(Count(TUTORIAL_SKILL_UPGRADE), Count(TUTORIAL_SKILL_SHORTCUT)), std::tuple(1, 1));

    Do("tap CompleteBtn");
    EXPECT_FALSE(UIManager::Instance()->IsOpenUI(UIType::PopupSkillRegist)) << "the save goes on without it";
    Play({"key back", "run 0.5", "key back", "run 0.5"});
    EXPECT_FALSE(IsLit(RedDotKey::Skill));
}

TEST_F(Purchases, StonesSpentOnSystemsPutOutTheDotsOfWhatTheyNoLongerBuy)
{
    OpenFromMenu("Opening");
    const auto dots = [] {
        return std::tuple(IsLit(RedDotKey::OpeningSystem), IsLit(RedDotKey::OpeningPotential),
                          IsLit(RedDotKey::OpeningSkill));
    };
    EXPECT_EQ(dots(), std::tuple(true, true, true));
    // The three dots depend on the same stones. One tap puts out the dot of the systems alone, and
    // the hold goes on spending until the potentials and skills cannot be paid either.
    Play({"tap Systems", "tap SystemOpenBtn"});
    EXPECT_EQ(dots(), std::tuple(false, true, true));
    EXPECT_GT(Gain({"hold SystemOpenBtn 3"}), 0);
    EXPECT_EQ(dots(), std::tuple(false, false, false));
}

TEST_F(Purchases, BookLevelsAndThePetAreCounted)
{
    OpenFromMenu("Book");
    // The two holds together bring three levels for the quest, but the tutorial step counts one.
    EXPECT_GT(Gain({"tap BookItem[4]", "hold RegisterBtn 0.8", "hold MomentlyRegisterBtn 0.1"}), 0);
    EXPECT_EQ(std::tuple(Count(QUEST_BOOK_LEVEL_UP), Count(TUTORIAL_BOOK_REGISTER)), std::tuple(3, 1));

    Play({"mend", "key back", "run 9", "tap Shortcuts/Pet", "run 0.5", "tap SpawnBtn", "run 0.5"});
    EXPECT_EQ(Count(GUIDE_OPENING_PET), 1);
}

} // namespace
} // namespace game
