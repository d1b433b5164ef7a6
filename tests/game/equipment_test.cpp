/*
 * Covers the rules for enhancing, synthesizing, dismantling and crafting gear, first as plain
 * functions on a PlayerData and tables, then through the screens of the running game. The rule
 * functions change the player directly and return a receipt of the lists they touched. The screen
 * tests drive taps and time by text commands and compare goods, counts and attack power before and
 * after. Their main concerns are that nothing is paid or lost twice, and at which moment a change
 * starts to count.
 */
#include "game/battle/drop_item.h"
#include "game/core/rand_util.h"
#include "game/data/data_manager.h"
#include "game/data/quest_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/equipment/batch_popup.h"
#include "game/equipment/crafting_rules.h"
#include "game/equipment/equipment_rules.h"
#include "game/hud/side_menu.h"
#include "game/hud/ui_control_manager.h"
#include "game/startup/boot.h"
#include "tests/support/driven.h"
#include "tests/support/real_tables.h"

namespace game {
namespace {

using testing::ElementsAre;

/// Has the first weapons in these numbers, and has obtained those of which there are copies.
PlayerData WithWeapons(std::vector<int> counts)
{
    PlayerData player;
    // The first count belongs to w_item1, so index i of a vector of counts stands for item i + 1
    // throughout these tests.
    for (int number = 1; const int count : counts)
        player.weaponList.Add({.code = fmt::format("w_item{}", number++), .use = count > 0, .count = count});
    return player;
}

// Gathers one member of all weapons in list order, so that a whole batch can be compared with a
// single vector.
template <class T>
std::vector<T> Column(const PlayerData& player, T GameData::Gear::* member)
{
    std::vector<T> values;
    for (const GameData::Gear& gear : player.weaponList)
        values.push_back(gear.*member);
    return values;
}

TEST(Equipment, EachLevelIsPaidFromTheRowThatItLeaves)
{
    const Tables& tables = RealTables();
    PlayerData player = WithWeapons({1});
    GameData::Gear& sword = player.weaponList[0];
    sword.level = 199;
    player.goods.majang = tables.weaponInfoData.GetWeapon("w_item1", 199)->upgradeCost;
    // Level 199 is paid in majang and level 200 in awaken coins, each at the price of the row
    // being left. One coin short, the second call must fail; after one more coin both purses end
    // at exactly 0.
    player.goods.awakenCoin = tables.weaponInfoData.GetWeapon("w_item1", 200)->upgradeCost - 1;

    EXPECT_TRUE(Enhance(player, tables, "w_item1"));
    EXPECT_FALSE(Enhance(player, tables, "w_item1"));
    ++player.goods.awakenCoin;
    EXPECT_TRUE(Enhance(player, tables, "w_item1"));
    EXPECT_EQ(std::tuple(sword.level, player.goods.majang, player.goods.awakenCoin), std::tuple(201, 0, 0));

    // As the row of the top level costs nothing, a check of the balance alone would let this
    // through; the level itself has to stop it.
    sword.level = TopEquipLevel;
    EXPECT_FALSE(Enhance(player, tables, "w_item1")) << "the top level's row is free";
}

TEST(Equipment, ARefusedExchangeChangesNothing)
{
    const Tables& tables = RealTables();
    // Seven copies of each of 25 weapons: enough for one synthesis, which takes four copies, but
    // not for two.
    PlayerData player = WithWeapons(std::vector(25, 7));
    EXPECT_FALSE(Synthesize(player, tables, "w_item1", 2));
    EXPECT_FALSE(Synthesize(player, tables, "w_item1", -1));
    // Four times 2^30 is 2^32, which wraps to 0 in 32 bits. The need has to be worked out in a
    // wider type, or this would pass as free.
    EXPECT_FALSE(Synthesize(player, tables, "w_item1", 1 << 30));
    // Here copies are not what is lacking: w_item24 can't be synthesized and w_item21, below,
    // can't be dismantled, whatever the count. The player holds no d_item1 at all.
    EXPECT_FALSE(Synthesize(player, tables, "w_item24", 1));
    EXPECT_FALSE(Synthesize(player, tables, "d_item1", 1));
    EXPECT_FALSE(Dismantle(player, tables, "w_item1", 8));
    EXPECT_FALSE(Dismantle(player, tables, "w_item1", -1));
    EXPECT_FALSE(Dismantle(player, tables, "w_item21", 1));
    // A batch with nothing to do is not an error; its receipt simply names no list.
    EXPECT_THAT(SynthesizeUpTo(player, tables, "w_item24").lists, ElementsAre());
    EXPECT_THAT(DismantleAll(player, tables, std::vector<std::string>{"w_item21"}).lists, ElementsAre());

    EXPECT_THAT(Column(player, &GameData::Gear::count), testing::Each(7));
    EXPECT_EQ(player.goods.soulstone, 0);
}

TEST(Equipment, ABatchCarriesItsCopiesOnAndGivesNoItemAway)
{
    struct Case {
        std::vector<int> before, after;
        std::vector<bool> obtained;
    };
    constexpr int Most = std::numeric_limits<int>::max();
    // Four copies become one of the next item, and those made are carried on. In the first case 8
    // of item 2 make 2, the 3 + 2 of item 3 make 1 and leave 1, and the 5 + 1 of item 4 make 1 and
    // leave 2. In the third case item 2 ends at 0 yet counts as obtained, because copies passed
    // through it. The last case adds 536,870,911 to a full int: 2,684,354,558 copies make
    // 671,088,639 and leave 2.
    const Case cases[] = {
        {{1, 8, 3, 5, 0, 2}, {1, 0, 1, 2, 1, 2}, {1, 1, 1, 1, 1, 1}},
        {{1, 0, 0, 4, 0, 0}, {1, 0, 0, 0, 1, 0}, {1, 0, 0, 1, 1, 0}},
        {{16, 0, 0, 4, 0, 0}, {0, 0, 1, 0, 1, 0}, {1, 1, 1, 1, 1, 0}},
        {{0, 0, Most, Most, 0, 0}, {0, 0, 3, 2, 671'088'639, 0}, {0, 0, 1, 1, 1, 0}},
    };
    for (const Case& each : cases) {
        PlayerData player = WithWeapons(each.before);
        // Item 5 starts without copies in each case, so even when asked up to item 6 the list ends
        // at item 4. What would be carried to item 5 doesn't count here.
        ASSERT_EQ(ItemsToSynthesize(player, "w_item6").back()->code, "w_item4");
        // The preview must run before the batch uses up the copies. It can be compared with the
        // final count of item 5 because that item starts at 0.
        EXPECT_EQ(SynthesisYieldUpTo(player, "w_item4"), each.after[4]);
        // In each case item 5 is obtained for the first time, which is why the weapon list is
        // reported as having new gear.
        EXPECT_THAT(SynthesizeUpTo(player, RealTables(), "w_item4").listsWithNewGear, ElementsAre(Upload::Weapon));
        EXPECT_EQ(Column(player, &GameData::Gear::count), each.after);
        EXPECT_EQ(Column(player, &GameData::Gear::use), each.obtained);
    }
}

TEST(Equipment, ABatchPaysForEveryCopyOfItsItemsAndLeavesAllOthers)
{
    Tables tables;
    tables.equipInfoData.SetCollection({{.code = "w_item1", .dismantle = 10},
                                        {.code = "w_item2", .dismantle = 10},
                                        {.code = "w_item3", .dismantle = 2'000'000'000}});
    PlayerData player = WithWeapons({2, 5, 3, 9});
    EXPECT_TRUE(DismantleAll(player, tables, std::vector<std::string>{"w_item1", "w_item3"}).GoodsChanged());
    // 2 × 10 + 3 × 2,000,000,000 is more than 32 bits hold, so the sum must be formed in a wider
    // type. Item 2 has a price but wasn't asked for, and keeps its copies.
    EXPECT_EQ(player.goods.soulstone, 6'000'000'020);
    EXPECT_THAT(Column(player, &GameData::Gear::count), ElementsAre(0, 5, 0, 9));
}

TEST(Equipment, OnlyAForceIsWorthCraftingAgain)
{
    PlayerData player = WithWeapons({1, 0});
    player.ororaList.Add({.code = "o_item1", .use = true});
    // Only a weapon that was already obtained makes the next one spare: w_item1 was, w_item2
    // wasn't. The orora was obtained too, yet crafting it again doesn't count as a spare copy.
    const auto isSpare = [&](std::string code) {
        return MakesSpareCopy(player, {.type = std::string(CraftingType::Equip), .goodsType = std::move(code)});
    };
    EXPECT_TRUE(isSpare("w_item1"));
    EXPECT_FALSE(isSpare("w_item2"));
    EXPECT_FALSE(isSpare("o_item1"));
}

// Small tables in which each group brings about one outcome, and a ring box with a single free
// slot. Group "mixed" works; the other two must fail after a ring has been chosen.
struct RingCrafting : testing::Test {
    RingCrafting()
    {
        // In "mixed" the weights 30 and 10 make three to one. The row of weight 0 names a ring
        // without data, so drawing it even once would make the roll fail.
        tables.manufactureRateInfoData.SetCollection({{1, "mixed", 30, "equip", "r_item1"},
                                                      {2, "mixed", 0, "equip", "r_item9"},
                                                      {3, "mixed", 10, "equip", "r_item2"},
                                                      {4, "unknown ring", 1, "equip", "r_item9"},
                                                      {5, "too many options", 1, "equip", "r_item3"}});
        tables.ringInfoData.SetCollection({{1, "r_item1", "atk", "", 7.5, 7.5, 2},
                                           {2, "r_item2", "atk", "", 7.5, 7.5, 2},
                                           {3, "r_item3", "atk", "", 1, 1, 3}});
        // For the rings used here only "cri" and "soul" can be drawn, "soul" from two rows. Two
        // different options are therefore possible, but the three that r_item3 asks for are not.
        tables.ringSubInfoData.SetCollection({{1, 1, "cri"}, {2, 1, "soul"}, {3, 1, "soul"}, {4, 2, "pet"}});
        // The second entry has no code and so is free, but carries flags of an earlier ring, which
        // must not pass to the new one.
        player.ringList.Load({{.code = "r_item5"}, {.own = true, .isLock = true}});
        // Enough for two rings at 10, so that a second refusal can't be for want of coins.
        player.goods.linkCoin = 20;
    }

    std::optional<Crafted> Make(std::string group, std::vector<double> linkStones = {10})
    {
        // A size can't turn into a string, so the braces below mean "this many copies": two prices
        // give two materials, both link coins.
        const TableData::ManufactureInfo recipe{.type = std::string(CraftingType::RingEquip),
                                                .goodsType = group,
                                                .materialType = {linkStones.size(), "money"},
                                                .material = {linkStones.size(), "link_coin"},
                                                .materialCount = linkStones};
        return Craft(player, tables, recipe, random, "id");
    }

    Tables tables;
    PlayerData player;
    GameRandom random{1};
};

TEST_F(RingCrafting, RingsComeByWeightWithOptionsThatDiffer)
{
    std::map<std::string, int> drawn;
    for (int i = 0; i < 1000; ++i) {
        const GameData::Ring ring = RollRing(tables, "mixed", random).value();
        ++drawn[ring.code];
        // The range runs from 7.5 to 7.5, and the value comes out as the whole number 7.
        ASSERT_EQ(ring.option.value, 7);
        ASSERT_EQ(ring.subOptions.size(), 2u);
        ASSERT_EQ((std::set{ring.subOptions[0].statsType, ring.subOptions[1].statsType}),
                  (std::set<std::string>{"cri", "soul"}));
    }
    // 1000 × 30 / 40 is 750. The spread of such a draw is about 14, so 50 leaves ample room for
    // chance.
    EXPECT_NEAR(drawn["r_item1"], 750, 50);
}

TEST_F(RingCrafting, NothingIsPaidUnlessARingIsMade)
{
    for (const char* group : {"no such group", "unknown ring", "too many options"})
        EXPECT_FALSE(Make(group)) << group;
    // Each price of 15 is covered by the 20 coins, but their sum of 30 is not; the same material
    // listed twice has to be added up. A recipe without materials is refused rather than made for
    // nothing.
    EXPECT_FALSE(Make("mixed", {15, 15}));
    EXPECT_FALSE(Make("mixed", {}));
    EXPECT_EQ(player.goods.linkCoin, 20);

    // Taken before crafting, to show that the ring goes into the existing slot and that the old
    // owner and lock flags are cleared.
    const GameData::Ring& slot = player.ringList[1];
    EXPECT_THAT(Make("mixed").value().receipt.lists, ElementsAre(Upload::Ring));
    EXPECT_EQ(std::tuple(slot.uuid, slot.own, slot.isLock), std::tuple("id", false, false));
    EXPECT_FALSE(Make("mixed")) << "the box is full";
    EXPECT_EQ(player.goods.linkCoin, 10);
}

/// The preview of dismantling the first two armors is open.
struct BatchPreview : DrivenTest {
    BatchPreview() : DrivenTest(game::Boot)
    {
        // The short runs let time pass between the taps, so that a screen has opened before
        // something on it is tapped.
        Play({"player tests/players/smith.json", "go BattleScene", "tap Equip", "run 0.4", "tap ArmorTab",
              "tap d_item2", "run 0.3", "tap DismantleTab", "tap Batch", "run 0.3"});
    }

    /// Soul stones and what the copies would bring, which no dismantling may change.
    static double Worth()
    {
        const DataManager& player = *DataManager::Instance();
        // Dismantling turns the second term into the first, so the sum stays the same if the pay
        // matches the copies used up.
        return player.goods.soulstone +
               DismantleYieldOfAll(player, *TableManager::Instance(), std::vector<std::string>{"d_item1", "d_item2"});
    }
};

TEST_F(BatchPreview, WhatDropsMeanwhileIsShownAndPaidFor)
{
    const std::string before = Do("read ResultCount");
    // A copy drops while the popup is open; the result shown and the count behind it must both
    // follow.
    DropEquip("d_item2", 1, {});
    EXPECT_NE(Do("read ResultCount"), before);
    EXPECT_EQ(Do("read d_item2/CountTxt"), "6/4");

    // Measured after the drop: the new copy has to be among those paid for.
    const double worth = Worth();
    Do("tap YesBtn");
    EXPECT_EQ(DataManager::Instance()->armorList.Find("d_item2")->count, 0);
    EXPECT_EQ(Worth(), worth);
}

TEST_F(BatchPreview, TakesAnyListAndUsesUpNoOther)
{
    Play({"restart", "go BattleScene"}); // No item's details have been shown.
    OwnedList<GameData::Gear>& armor = DataManager::Instance()->armorList;
    // These three copies are not in the list handed to the popup, so they must outlast the Yes.
    armor.Find("d_item1")->count = 3;
    ShowEquipExpectation(EquipExpectationType::Dismantle, {armor.Find("d_item2")});
    Do("run 0.3");
    const double worth = Worth();
    Do("tap YesBtn");
    EXPECT_EQ(std::tuple(armor.Find("d_item1")->count, armor.Find("d_item2")->count), std::tuple(3, 0));
    EXPECT_EQ(Worth(), worth);
}

TEST_F(BatchPreview, AfterAFailedSaveYesSendsItAgainAndDoesNothingTwice)
{
    Play({"refuse item_proc 504", "tap YesBtn"});
    // The stones are paid at the tap, before the save has come back refused. This amount must not
    // change any more.
    const double paid = DataManager::Instance()->goods.soulstone;
    // The button reads as busy while the request is under way; a tap before that ends would not
    // test the second sending.
    ASSERT_TRUE(RunUntil([this] { return Do("read YesBtn").find("busy") == std::string::npos; }, 30));
    // Dropped between the two taps: were the second Yes to dismantle again, this copy would be
    // gone and the stones would rise.
    DropEquip("d_item2", 1, {});

    // The second Yes only has to deliver the result already made. The restart afterwards shows
    // that what was saved, and not just what is in memory, has the right stones and the new copy.
    Play({"tap YesBtn", "until \"Dismantling complete.\" 5", "close", "restart", "go BattleScene"});
    EXPECT_EQ(DataManager::Instance()->goods.soulstone, paid);
    EXPECT_EQ(DataManager::Instance()->armorList.Find("d_item2")->count, 1);
}

/// The popup of the second weapon is open, of which there are eight copies.
struct Workbench : DrivenTest {
    Workbench() : DrivenTest(game::Boot)
    {
        Play({"player tests/players/smith.json", "go BattleScene", "tap Equip", "run 0.4", "tap w_item2", "run 0.3"});
    }

    // Attack power as the game has last worked it out, so it shows when a change is taken into
    // account, not when it is made.
    static double Power() { return DataManager::Attr().PowerDmg(); }

    std::vector<std::string> logs; ///< What the server is told for its own.
};

TEST_F(Workbench, LevelsCountOnceThePageIsLeftAndWhatIsWornOnceItIsSaved)
{
    const double atFirst = Power();
    // Holding the button raises the level repeatedly. As long as the page stays open the power
    // doesn't move.
    Play({"hold EnhanceBtn 1", "run 2"});
    EXPECT_EQ(Power(), atFirst);

    Play({"tap SidePageEquip/Close", "run 0.5"});
    const double enhanced = Power();
    EXPECT_GT(enhanced, atFirst);

    // Putting on a weapon counts without the page being closed; the two seconds give its save time
    // to finish.
    Play({"tap Equip", "run 0.4", "tap w_item24", "run 0.3", "tap EquipBtn", "run 2"});
    EXPECT_GT(Power(), enhanced);
}

TEST_F(Workbench, WhatWasMadeCountsHoweverItsScreenIsLeft)
{
    const double atFirst = Power();
    Play({"hold EnhanceBtn 1", "run 2"});
    // Goes round the Close button, so the levels must be taken into account by the closing itself,
    // not by the tap.
    Hud<SideMenu>().CloseSideMenu(); // As when the stage advances.
    RunSeconds(0.5);
    const double enhanced = Power();
    EXPECT_GT(enhanced, atFirst);

    // The crafting popup holds its gain back in the same way: power is unchanged after three
    // seconds and rises once the popup is closed.
    Play({"tap MenuBtn", "run 0.5", "tap Crafting", "run 0.3", "tap EquipTab", "tap Recipe10/CraftingBtn", "run 3"});
    EXPECT_EQ(Power(), enhanced);
    Play({"tap PopupCrafting/Close", "run 0.5"});
    EXPECT_GT(Power(), enhanced);
}

TEST_F(Workbench, QuestsCountLevelsAndPressesAndMissionsCountItems)
{
    // One press of Act turns the eight copies into two items, and one press after Max dismantles
    // five. This is how presses and items come apart in the counts below.
    Play({"tap EnhanceBtn", "tap EnhanceBtn", "tap SynthesisTab", "tap Act", "tap w_item4", "tap DismantleTab",
          "tap Max", "tap Act"});

    DataManager& player = *DataManager::Instance();
    EXPECT_EQ(player.GetQuestInfo(CodeOf(QuestType::QUEST_EQUIP_LEVEL_UP))->progress, 2);
    // The daily quests count the presses, 1 and 1, while the event quests count the items, 2 and
    // 5.
    EXPECT_EQ(player.questTodayList.Find(CodeOf(QuestType::DAILY_QUEST_EQUIP_SYNTHESIS))->progress, 1);
    EXPECT_EQ(player.questTodayList.Find(CodeOf(QuestType::DAILY_QUEST_EQUIP_DISMANTLE))->progress, 1);
    EXPECT_EQ(player.eventQuestTodayList.Find(CodeOf(EventQuestType::EQUIP_SYNTHESIS))->progress, 2);
    EXPECT_EQ(player.eventQuestTodayList.Find(CodeOf(EventQuestType::EQUIP_DISMANTLE))->progress, 5);
    for (const TutorialType step : {TutorialType::TUTORIAL_EQUIP_UPGRADE, TutorialType::TUTORIAL_EQUIP_SYNTHESIS,
                                    TutorialType::TUTORIAL_EQUIP_DISMANTLE})
        EXPECT_EQ(player.tutorials.Find("", CodeOf(step))->progress, 1) << CodeOf(step);
}

TEST_F(Workbench, TheServerIsToldOfEachPressThatAwakensNotOfEachStep)
{
    DataManager& player = *DataManager::Instance();
    // The level is changed behind the screen's back, so the item is tapped again to show it anew.
    player.weaponList.Find("w_item2")->level = IntDefine::MaxEquipLevel;
    Play({"tap w_item2", "run 0.3"});
    // Looks at each request and keeps the item_msg, if it has one. Requests without a form are
    // read as an empty one.
    services.Watch([this](const backend::Request& request) {
        const Pairs form = request.PostedForm().value_or(Pairs());
        if (const std::string* log = backend::FindField(form, "item_msg"))
            logs.push_back(*log);
    });
    Do("hold EnhanceBtn 0.7");
    // The coins left after the hold are what its log line must show, so they are read before the
    // next press spends more.
    const int64_t afterHold = player.goods.awakenCoin;
    Play({"tap EnhanceBtn", "run 2"});
    // More than two steps for two presses, so the hold made several. Still there is one request
    // with two lines, one per press, each ending in the coins then left.
    EXPECT_GT(player.weaponList.Find("w_item2")->level, IntDefine::MaxEquipLevel + 2);
    EXPECT_THAT(logs, ElementsAre(fmt::format("awaken_{}\nawaken_{}", afterHold, player.goods.awakenCoin)));
}

TEST_F(Workbench, AnOroraBeyondTheHighestLevelIsPutBack)
{
    Do("tap OroraTab");
    GameData::Gear& orora = *DataManager::Instance()->ororaList.Find("o_item1");
    // Level 75 is still allowed and stays. Level 76 is not cut to 75 but put back to 70, and this
    // happens when the item is tapped.
    for (const auto& [stored, kept] : {std::pair{75, 75}, {76, 70}}) {
        orora = {.code = "o_item1", .level = stored, .use = true};
        Do("tap o_item1");
        EXPECT_EQ(orora.level, kept);
    }
}

} // namespace
} // namespace game
