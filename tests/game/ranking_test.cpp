/*
 * Checks how scores are sorted into reward bands and how the ranking page behaves in a running
 * game. The page tests share a fixture that boots the game and enters the battle scene; they
 * change DataManager or a layout directly and read the outcome from the scene. Changed data shows
 * only once the page is opened again or refreshed.
 */
#include "engine/scene/scene.h"
#include "game/data/data_manager.h"
#include "game/hud/side_menu.h"
#include "game/hud/ui_control_manager.h"
#include "game/ranking/ranking_rows.h"
#include "game/startup/boot.h"
#include "game/ui/ui_base.h"
#include "tests/support/driven.h"

using namespace game;
using namespace testing;

namespace {

TEST(RewardBands, AScoreBelongsToTheFirstThatItReachesOrElseToTheLast)
{
    // Thresholds are inclusive: 300 lands in "1", 299 misses it and falls to the 200 row, and 1
    // reaches no row and so takes the last.
    const RewardBand bands[] = {{"1", "300"}, {"10", "200"}, {"50", ""}, {"70", "20"}, {"100", "10"}};
    for (const auto& [score, percent] : {std::pair{300, "1"}, {299, "10"}, {200, "10"}, {50, "100"}, {1, "100"}})
        EXPECT_EQ(BandOf(bands, score).percent, percent) << score;
}

struct RankingPage : DrivenTest {
    RankingPage() : DrivenTest(game::Boot) { Play({"language English", "go BattleScene", "run 1.5"}); }

    void Reopen()
    {
        Hud<SideMenu>().CloseSideMenu();
        Hud<SideMenu>().OpenSideView(SidePage::Ranking);
        Do("run 0.5");
    }

    DataManager& Data() { return *DataManager::Instance(); }
};

TEST_F(RankingPage, AsksTheServerOnceInAMinute)
{
    Reopen();
    // Marks the cached answer: if the next opening still shows this nick, no new answer has
    // replaced it. The unreadable score must show as 0.
    Data().rankingInfo.dayRaid = {{.nick = "<color=#ff0000>Kept", .rank = "?", .max = "many"}};
    Reopen();
    EXPECT_EQ(Do("read NickNameText"), "<color=#ff0000>Kept");
    EXPECT_EQ(Do("read ScoreText"), "0 pts");

    Data().sTime = "2030-01-01 00:00:00";
    Reopen();
    EXPECT_THAT(Do("tree Day"), AllOf(HasSubstr("NightOwl"), Not(HasSubstr("Kept"))));
}

TEST_F(RankingPage, ADefenseRecordCountsForADay)
{
    Reopen();
    Do("tap Tab4");
    Data().account.maxDefense = 150;
    // An age of 23:59:59 still counts, while exactly 24 hours does not.
    for (const auto& [time, shown] :
         {std::pair{"2029-12-31 00:00:01", "Top 5%"}, {"2029-12-31 00:00:00", "-"}, {"", "-"}}) {
        Data().sTime = "2030-01-01 00:00:00";
        Data().account.defenseTime = time;
        Service<Scene>().Root().FindNamed("SidePageRanking")->Get<UIBase>()->Refresh();
        EXPECT_EQ(Do("read Defense/Standing"), shown) << time;
    }
}

TEST_F(RankingPage, ALayoutCanColourTheMedals)
{
    Service<Assets>().AddFile("RedRow.json", R"({"use": "BandRow",
        "BandRow": {"rankFontColors": [["#ffffff", "#000000"], ["#ff0000", "#00ff00"]]}})");
    Object& row = Instantiate("RedRow");
    // The index is zero-based, so 1 takes the second pair. Index 2 lies past the list and must do
    // no harm to the row, which is then reused.
    for (const int index : {2, 1}) // Nothing is said of the third place.
        row.Get<BandRow>()->SetItemData({"5", "300", "10"}, {}, index);
    const TextStyle& style = row.FindNamed("BadgeText")->Get<Label>()->style;
    EXPECT_EQ(std::pair(style.color, style.outlineColor), std::pair(Color{255, 0, 0}, Color{0, 255, 0}));
}

TEST_F(RankingPage, ARankerGetsPlainThingsForThePartsThatHeWearsNothingOn)
{
    Skeleton& figure = MakeStandIn().Add<Skeleton>();
    figure.SetData("Hero");
    // The unknown weapon skin is dropped, and the class supplies the head.
    DressRanker(figure, {.skinItem = {{false, "armor", "d_item3"}, {false, "weapon", "no such skin"}}}, "class1");
    EXPECT_THAT(figure.Skins(), ElementsAre("d_item3", "head/class1"));
}

} // namespace
