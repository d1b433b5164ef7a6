/*
 * Checks the reward rules: what a claim pays, and that the same claim pays nothing when repeated.
 * Plain tests build a PlayerData by hand, pass it with the real tables or an altered copy to a
 * rule function, and read the result from the returned goods and from the records the claim has
 * changed. The fixture tests boot the game instead, change the shared DataManager and
 * TableManager, and then tap through the pages to see what the screen makes of the same rules.
 * There the order counts: scene first, then altered data, then the page that shows it.
 */
#include "engine/app/random.h"
#include "game/data/data_manager.h"
#include "game/data/initial_records.h"
#include "game/data/tables/table_manager.h"
#include "game/hud/unseen_prize.h"
#include "game/rewards/board_rules.h"
#include "game/rewards/pass_rules.h"
#include "game/rewards/quest_rules.h"
#include "game/startup/boot.h"
#include "game/ui/ui_base.h"
#include "tests/support/driven.h"
#include "tests/support/real_tables.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Turns each line into text such as "50 dia", in the claim's order, so that a test can compare
// amount, type and order at once.
std::vector<std::string> GoodsOf(const Claim& claim)
{
    std::vector<std::string> goods;
    for (const GameData::GoodsItem& line : claim.goods)
        goods.push_back(line.count + " " + line.type);
    return goods;
}

TEST(Quests, ARepeatableOneCountsInWholeNumbersAndPaysEachGoalOnce)
{
    struct Case {
        int64_t progress, achieve, times, points;
    };
    // Goals lie 500 apart, counted from achieve: 2350 - 1000 = 1350 makes 2 goals and leaves 350
    // points. 16,777,499 lies above 2^24, where a float holds no odd numbers; it would round to
    // 16,777,500 and give 33,555 goals instead of 33,554. Progress behind achieve (5 against 900)
    // has to give zeros, not negative numbers.
    for (const Case& each :
         {Case{251, 0, 0, 251}, {2350, 1000, 2, 350}, {16'777'499, 0, 33'554, 499}, {5, 900, 0, 0}}) {
        PlayerData player;
        // A reference to the stored record, so the checks below see what the claim writes into it.
        const GameData::Quest& kills = player.questList.Add({"q_1", each.progress, each.achieve});
        const QuestLine line = QuestLines(player, RealTables(), QuestKind::Work).front();
        EXPECT_EQ(std::pair(line.times, line.points), std::pair(each.times, each.points));

        // One claim pays every goal that is due; the second must then be refused, as must both
        // where none was due.
        EXPECT_EQ(ClaimQuest(player, RealTables(), QuestKind::Work, "q_1").goods.empty(), each.times == 0);
        EXPECT_EQ(ClaimQuest(player, RealTables(), QuestKind::Work, "q_1").refusal, NothingToClaim);
        // Achieve moves on by whole goals only, from 1000 to 2000 in the second case, so the 350
        // points left over still count towards the next goal.
        EXPECT_EQ(kills.achieve, each.achieve + 500 * each.times);
        EXPECT_EQ(kills.todayAchieveCount, each.times);
    }
}

TEST(Quests, TheGuideOpensStepByStep)
{
    PlayerData player;
    // Both steps get the same record apart from their code, so nothing but their order can hold
    // back step 2.
    for (const char* code : {"1", "2"})
        player.tutorials.Add({code, "guide", true, false, 1});
    const auto claim = [&](const char* code) {
        return GoodsOf(ClaimQuest(player, RealTables(), QuestKind::Guide, code));
    };

    // Step 2 stays shut until step 1 has been claimed; the same call pays further down.
    EXPECT_THAT(claim("2"), IsEmpty());
    EXPECT_THAT(claim("1"), ElementsAre("1000 dia"));
    EXPECT_THAT(claim("1"), IsEmpty());
    EXPECT_EQ(claim("2").size(), 1u);
    EXPECT_THAT(claim("3"), IsEmpty()) << "it has no record";
}

TEST(Quests, AGuideStepWhoseGoalWasLoweredToWhatThePlayerHasCanBeClaimed)
{
    // A copy, because the goal changed below must not reach other tests that use the real tables.
    Tables tables = RealTables();
    std::vector<TableData::Tutorial> steps = tables.tutorialData.Rows();
    // Takes the first guide row, which has to be the one with code "1" for the claims below to
    // meet the lowered goal of 3.
    std::ranges::find(steps, "guide", &TableData::Tutorial::type)->goal = 3;
    tables.tutorialData.SetCollection(steps);
    PlayerData player;
    DBData::Tutorial& first = player.tutorials.Add({"1", "guide", false, false, 2});

    EXPECT_THAT(ClaimQuest(player, tables, QuestKind::Guide, "1").goods, IsEmpty());
    // Only the progress changes, from 2 to 3. The record's flags stay false, so the step must
    // become claimable by comparing progress with the goal.
    first.progress = 3;
    EXPECT_EQ(QuestLines(player, tables, QuestKind::Guide).front().state, QuestLine::State::Claimable);
    EXPECT_EQ(GoodsOf(ClaimQuest(player, tables, QuestKind::Guide, "1")).size(), 1u);
    EXPECT_THAT(ClaimQuest(player, tables, QuestKind::Guide, "1").goods, IsEmpty());
}

struct QuestPage : DrivenTest {
    QuestPage() : DrivenTest(game::Boot) {}
};

TEST_F(QuestPage, KillsThatHavePaidAllRewardsOfTheDayKeepTheirPlace)
{
    Play({"player tests/players/claimant.json", "go BattleScene"});
    // Set before the page is opened, so that the list is already built with this amount.
    DataManager::Instance()->questList.Find("q_1")->todayProgress = 300'000;
    Play({"tap MenuBtn", "run 0.5", "tap SubMenu/Quest", "run 0.5"});
    // The pattern (.|\n)* runs across lines of the tree, so this checks the order of the three
    // quests and ignores what stands between them.
    EXPECT_THAT(Do("tree WorkList"), testing::ContainsRegex("q_4(.|\n)*q_1(.|\n)*q_2"));
}

TEST(Passes, ClaimingAllTakesWhatIsReachedHeldAndNotShut)
{
    struct Case {
        int hits;
        const char* adBlock;
        std::optional<MenuLock> shut;
        size_t rewards;
    };
    // At 2000 hits two free rewards are reached, and an adBlock of "Y" adds two paid ones, which
    // makes 4. Locking the paid side leaves 2, and locking the free side without adBlock leaves 0.
    // The rows with 999 and 1999 stop one hit short of a step.
    for (const Case& each : {Case{999, "Y", {}, 0},
                             {1999, "N", {}, 1},
                             {2000, "N", {}, 2},
                             {2000, "Y", {}, 4},
                             {2000, "Y", MenuLock::PASS_PAY_TODAY, 2},
                             {2000, "N", MenuLock::PASS_FREE_TODAY, 0}}) {
        PlayerData player;
        player.dayPassStates.Load(InitPassStates(RealTables(), "day"));
        player.passGoal.progress = each.hits;
        player.account.adBlock = each.adBlock;
        // Without a lock the player has no rock record at all, so the rule must cope with the
        // empty optional as well.
        if (each.shut)
            player.rock.emplace().menu.emplace()[*each.shut] = "Y";

        EXPECT_EQ(ClaimWholePass(player, RealTables(), PassTracks[0]).goods.size(), each.rewards) << each.hits;
        EXPECT_THAT(ClaimWholePass(player, RealTables(), PassTracks[0]).goods, IsEmpty());
    }
}

TEST(Attendance, TheGaugesStopInTheMiddleOfTheLastOpenDay)
{
    // Days up to lastOpen are open, while isClaimed goes onto all 28 days, the unopened ones
    // included; a claimed day that is not open must therefore add nothing.
    const auto gauges = [](int lastOpen, bool isClaimed) {
        PlayerData player;
        for (int day = 1; day <= 28; ++day)
            player.attendList.Add({day, "", day <= lastOpen, isClaimed});
        return std::array{AttendedDays(player, 1), AttendedDays(player, 2), AttendedDays(player, 4)};
    };
    EXPECT_THAT(gauges(1, false), ElementsAre(0.5, 0, 0));
    // Day 14 is the seventh of the second gauge and the last open one, so that gauge stops at 6.5
    // although the day is claimed. Only day 28, with no day after it, fills its gauge to 7 once
    // claimed.
    EXPECT_THAT(gauges(14, true), ElementsAre(7, 6.5, 0));
    EXPECT_THAT(gauges(28, false), ElementsAre(7, 7, 6.5));
    EXPECT_THAT(gauges(28, true), ElementsAre(7, 7, 7));
}

TEST(DiceBoard, PassingTheStartPaysTheLapBesideTheCell)
{
    struct Case {
        float cell, laps;
        int pips, cellAfter;
        std::vector<std::string> goods;
    };
    // The board has 20 cells: 17 + 3 lands on 0, and 17 + 6 on 3. Passing the start adds the lap's
    // goods ahead of the cell's, as the third row shows: cell 3 pays 50 dia, so the 1000 belong to
    // the tenth lap. A stored cell of -40 is played as cell 0.
    for (const Case& each : {Case{0, 0, 3, 3, {"50 dia"}},
                             {17, 0, 3, 0, {"300 dia", "200 dia"}},
                             {17, 9, 6, 3, {"1000 dia", "50 dia"}},
                             {-40, 0, 3, 3, {"50 dia"}}}) {
        PlayerData player;
        player.configList.Add({.key = "dice_game", .value1 = each.cell, .value2 = each.laps});
        player.dailyDungeonList.Add({.dungeonCode = "dice_game", .playCount = 1});

        const Claim roll = RollDie(player, RealTables(), each.pips);
        EXPECT_EQ(GoodsOf(roll), each.goods);
        // The log has one line for each of the goods and no line break at its end, hence the + 1.
        EXPECT_EQ(std::ranges::count(roll.marked.log, '\n') + 1, std::ssize(each.goods)) << roll.marked.log;
        EXPECT_THAT(RollDie(player, RealTables(), 1).goods, IsEmpty()) << "that was the day's last roll";
        // Read after the refused second roll, so this also proves that a refusal moves nothing.
        EXPECT_EQ(DiceBoard::Of(player).cell, each.cellAfter);
        // Goods beyond the cell's own mean a lap: 9 + 2 - 1 = 10 in the third case, and no change
        // where only the cell pays.
        EXPECT_EQ(DiceBoard::Of(player).laps, each.laps + each.goods.size() - 1);
    }
}

TEST(Roulette, ASliceWithoutWeightNeverWinsAndTheLastChipStillSpins)
{
    constexpr int Spins = 200;
    Tables tables = RealTables();
    // The last column is the weight and the fourth the amount. Amounts differ so that each slice
    // can be told by its prize.
    tables.rouletteInfoData.SetCollection(
        {{1, "dia", "", 1, 0}, {2, "dia", "", 2, 1}, {3, "dia", "", 3, 0}, {4, "dia", "", 4, 1}});
    PlayerData player;
    // Exactly enough for 200 spins, so the last one must work with no chip to spare and the next
    // must fail.
    player.goods.chipCoin = Spins * tables.commonData.GetRouletteCost();
    Random random(1);

    std::set<std::pair<int, std::string>> won;
    for (int spin = 0; spin < Spins; ++spin) {
        const WheelSpin result = SpinWheel(player, tables, random);
        won.emplace(result.slice, result.claim.goods.at(0).count);
    }
    // Slices count from 0, so rows 2 and 4 are slices 1 and 3. The set is sorted, which gives a
    // fixed order to compare.
    EXPECT_THAT(won, ElementsAre(std::pair(1, "2"), std::pair(3, "4")));
    EXPECT_THAT(SpinWheel(player, tables, random).claim.goods, IsEmpty());
    EXPECT_EQ(player.goods.chipCoin, 0);
}

struct RouletteWheel : DrivenTest {
    RouletteWheel() : DrivenTest(game::Boot) {}
};

TEST_F(RouletteWheel, TheGoodsBarShowsThePrizeOnceTheWheelHasStoppedAndAllElseAtOnce)
{
    Play({"player tests/players/claimant.json", "go BattleScene", "run 1"});
    // A single row makes the prize certain. It is swapped in before the page opens.
    TableManager::Instance()->rouletteInfoData.SetCollection({{1, "dia", "", 700, 1}});
    Play({"tap MenuBtn", "run 0.5", "tap SubMenu/Roulette", "run 0.5", "tap ButtonSpin", "run 0.5"});

    double& held = DataManager::Instance()->goods.diamond;
    // The data holds the prize as soon as the spin has begun; only the bar keeps it back, and so
    // still reads 0.
    EXPECT_EQ(held, 700);
    EXPECT_EQ(Do("read Diamond/Value"), "0");
    held += 5;
    {
        // The handle ends with this block. Its end must not uncover the diamonds that the wheel is
        // still hiding.
        const auto another = UnseenPrize::Hide("gold", 1); // The town's vending machine can be at work, too.
    }
    EXPECT_EQ(Play({"key back", "run 0.5", "read Diamond/Value"}), "5");
    EXPECT_EQ(Play({"until \"You won\" 2", "run 0.1", "read Diamond/Value"}), "705");
}

TEST_F(RouletteWheel, StopsAtThePrizeHoweverLongALayoutLetsItSpin)
{
    Play({"player tests/players/claimant.json", "go BattleScene", "run 1"});
    // Builds on the usual popup but spins for 0.75 seconds at an even pace, so the stop cannot
    // depend on the usual duration.
    Service<Assets>().AddFile("QuickWheel.json", R"({"use": "PopupRoulette", "Canvas": {},
        "UIPopup_Roulette": {"spinDuration": 0.75, "spinningCurve": "linear"}})");
    Object& popup = Instantiate("QuickWheel");
    popup.Get<UIBase>()->RegisterPopup();
    popup.Get<UIBase>()->Open();
    Do("run 0.5");
    const auto heightsOfWon = [&] {
        std::vector<float> heights;
        for (int number = 1; number <= 10; ++number) {
            const Object& piece = *popup.FindNamed(fmt::format("Piece{}", number));
            if (piece.FindNamed("UiResult")->IsActive())
                heights.push_back(piece.Get<Rect>()->Placed().at.y);
        }
        return heights;
    };
    for (int spin = 0; spin < 3; ++spin) {
        // 0.7 seconds is just short of the layout's 0.75, and the 0.2 below carry the wheel past
        // it. Repeating this shows that a spin also ends right when it starts from where the last
        // one stopped.
        Play({"tap QuickWheel/ButtonSpin", "run 0.7"});
        EXPECT_THAT(heightsOfWon(), IsEmpty());
        Do("run 0.2");
        EXPECT_THAT(heightsOfWon(), ElementsAre(testing::Gt(240)));
    }
}

TEST_F(RouletteWheel, ChipsThatAreWonCountOnTheWheelFromTheNextSpin)
{
    Play({"player tests/players/claimant.json", "go BattleScene", "run 1"});
    const int64_t cost = TableManager::Instance()->commonData.GetRouletteCost();
    TableManager::Instance()->rouletteInfoData.SetCollection({{1, "chip_coin", "", 2.0 * cost, 1}});
    // Pays for one spin exactly, so the second spin can only be paid with what the first one wins.
    DataManager::Instance()->goods.chipCoin = cost;
    Play({"tap MenuBtn", "run 0.5", "tap SubMenu/Roulette", "run 0.5", "tap ButtonSpin", "run 0.5"});
    EXPECT_EQ(Do("read MyChipCoinCount"), "0");
    Play({"until \"You won\" 2", "run 1", "tap ButtonSpin"});
    // The win of twice the cost less the second spin's cost leaves one cost on display.
    EXPECT_EQ(Do("read MyChipCoinCount"), std::to_string(cost));
}

} // namespace
} // namespace game
