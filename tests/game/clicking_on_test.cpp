// A hand that clicks on at one place, whatever comes up there.

#include "engine/record/json.h"
#include "engine/widget/pointers.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/rewards/quest_rules.h"
#include "game/startup/boot.h"
#include "tests/support/driven.h"

#include <random>

using testing::Contains;
using testing::ElementsAre;
using testing::Not;

namespace game {
namespace {

// Starts in the battle scene with a far advanced player and remembers where the store button is
// and which widget answers there. OpenShop relies on both to tell when the last window is gone, so
// the tests that restart the game do without it.
struct ClickingOn : DrivenTest {
    ClickingOn() : DrivenTest(game::Boot)
    {
        Play({"player tests/players/legend.json", "go BattleScene"});
        storeBtn = PressPoint(FindOnScreen("Store"));
        store = WidgetAt(storeBtn);
    }

    static const Pressable* WidgetAt(Vec2 place) { return Service<Pointers>().HitTest(place); }

    /// Gives the names of what has answered.
    std::vector<std::string> ClickOn(Vec2 place, int times, double pause = 0.25)
    {
        std::vector<std::string> answered;
        for (int click = 0; click < times; ++click) {
            // Looked up before the press, because the press itself may change what lies there.
            const Ref<const Pressable> widget = WidgetAt(place);
            Send(PointerEvent{PointerEvent::Kind::Down, place});
            // Counts only a widget that has really taken the press; one that lies there but
            // ignores it is left out. The name is read before the release, which may close the
            // window with the widget in it.
            if (widget && widget->IsPressed())
                answered.push_back(widget->Owner().name);
            RunSeconds(0.05);
            Send(PointerEvent{PointerEvent::Kind::Up, place});
            // A click takes 0.05 seconds plus the pause, so 40 clicks at the default last 12
            // seconds.
            RunSeconds(pause);
        }
        return answered;
    }

    /// From wherever the last hand has ended.
    void OpenShop(const std::string& tab)
    {
        // Steps back through whatever is open until the store button itself answers at its place
        // again.
        while (WidgetAt(storeBtn) != store)
            Play({"key back", "run 0.5"});
        Play({"tap Store", "run 0.5", "tap " + tab, "run 0.6"});
    }

    /// All that is held, by the currency.
    static std::vector<double> Purse()
    {
        std::vector<double> held;
        // Of gives null after the last currency, which ends the loop. The order is that of
        // MoneyType, so two purses can be compared place by place.
        for (int type = 0; const Currency* currency = Currency::Of(static_cast<MoneyType>(type)); ++type)
            held.push_back(currency->Held(DataManager::Instance()->goods));
        return held;
    }

    Vec2 storeBtn;
    // Only compared as an address, never read through.
    const Pressable* store;
};

/// One on each widget, seldom its middle.
std::vector<Vec2> Places(std::minstd_rand& random)
{
    // Staying between 5 and 95 percent keeps clear of the edges, where a neighbour might answer.
    std::uniform_real_distribution<float> share(0.05f, 0.95f);
    std::vector<Vec2> places;
    for (const Reachable& widget : AllReachable())
        if (const std::optional<Box> seen = SeenPart(widget.object))
            places.push_back({std::lerp(seen->min.x, seen->max.x, share(random)),
                              std::lerp(seen->min.y, seen->max.y, share(random))});
    return places;
}

/// The buttons of the result lie over those of the crates.
TEST_F(ClickingOn, PaysForOneDraw)
{
    for (const std::string crate : {"Crate1", "Crate2", "Crate3"})
        for (const auto& [clicks, pause] : {std::pair{2, 0.05}, std::pair{40, 0.25}}) {
            // Opened anew for each hand, since the last one may have left a result or another
            // window on top.
            OpenShop("DrawTab");
            const double before = DataManager::Instance()->goods.diamond;
            ClickOn(PressPoint(FindOnScreen(crate + "/Advanced")), clicks, pause);
            // Exactly one price of 1000, for two clicks within 0.2 seconds as well as for 40
            // spread over 12.
            EXPECT_EQ(before - DataManager::Instance()->goods.diamond, 1000) << crate << ", " << clicks << " clicks";
        }
}

TEST_F(ClickingOn, AnywhereInTheShopSpendsOnlyByTheButtonOnWhichItBegan)
{
    const Pressable* touched = nullptr;
    // Tells which widget the latest touch went to, to be compared with the one that lay there
    // before the first click.
    Service<Pointers>().onTouch.Listen(Service<Pointers>(), [&](const Pressable* widget) { touched = widget; });
    // A fixed seed keeps the places the same from run to run. The generator is passed on by
    // reference, so each tab goes on in the sequence instead of repeating it.
    std::minstd_rand random(1);
    for (const std::string tab :
         {"DrawTab", "GameTab", "PackageTab", "MoneyTab", "MileageTab", "EventTab", "HonorTab"}) {
        OpenShop(tab);
        for (const Vec2 place : Places(random)) {
            const Pressable* const first = WidgetAt(place);
            for (int click = 0; click < 20; ++click) {
                const std::vector<double> before = Purse();
                ClickOn(place, 1);
                // True as long as no currency has shrunk: from 5 and 10 to 5 and 12 is fine, to 5
                // and 9 is spending. Gains do not hide a loss in another currency.
                if (!std::ranges::equal(before, Purse(), std::less_equal{}))
                    EXPECT_EQ(touched, first) << tab << ", " << ToJson(place);
            }
            // Twenty clicks may have led anywhere, and the next place was chosen for the tab as it
            // looked when opened.
            OpenShop(tab);
        }
    }
}

/// Whoever cannot wait for the game to start meets the board with the notices, where almost everything is a link.
TEST_F(ClickingOn, SinceTheTitleOpensNoWebPage)
{
    int pages = 0;
    platform.openWebPage = [&](auto&) { ++pages; };
    for (const std::string link : {"EventItem[2]", "Community"}) {
        // A first start only serves to find where the link will lie. The second is then clicked
        // through blindly at that place for 18 seconds.
        Play({"restart", "until \"Touch to start\"", "tap TouchStartPanel", "until Notices", "run 1"});
        const Vec2 place = PressPoint(FindOnScreen(link));
        Play({"restart"});
        ClickOn(place, 60);
        EXPECT_EQ(pages, 0) << link;
        RunSeconds(0.5);
        // After half a second of rest a single click must open the page, which proves that the
        // place was right and that the link had only been held back. The exchange sets the count
        // to zero for the next link.
        ClickOn(place, 1);
        EXPECT_EQ(std::exchange(pages, 0), 1) << link;
    }
}

TEST_F(ClickingOn, PressesNothingCostlyThatComesToLieThere)
{
    struct Case {
        std::string player;
        std::vector<std::string> way;
        std::string begun;
        Vec2 spot; ///< As a share of what is begun on.
        std::string costly;
    };
    // In each case a harmless widget gives way to a costly one at the same place, such as a Close
    // button with BossSpawnBtn behind it.
    for (const auto& [player, way, begun, spot, costly] : std::vector<Case>{
             {"legend", {"go TownScene", "run 1", "stick 1 0.4"}, "Controls/Attack", {0.5, 0.5}, "DrawBtn"},
             {"legend", {"go BattleScene", "tap Profile"}, "PopupMyInfo/Close", {0.5, 0.2}, "BossSpawnBtn"},
             {"legend", {"go BattleScene", "tap MenuBtn"}, "SubMenu/Crafting", {0.98, 0.6}, "CraftingBtn"},
             {"learner",
              {"go BattleScene", "tap Pet", "tap SpawnBtn", "until \"Thumbtack Arrow\""},
              "PetSkillItem[1]/OpeningUseBtn",
              {0.5, 0.5},
              "LevelBtn"},
             {"legend", {"go BattleScene", "tap Store", "tap AdsBtn", "run 40"}, "ConfirmBtn", {0.5, 0.5}, "AdsBtn"},
             {"legend",
              {"go BattleScene", "tap MenuBtn", "tap Dungeons", "tap Card1/Face",
               "tap MutationGradeRow[2]/ItemInfoBtn"},
              "CloseTooltipBtn",
              {0.7, 0.2},
              "FreeBtn"},
             {"legend",
              {"go BattleScene", "tap MenuBtn", "tap Dungeons", "tap Card9/Face", "tap CreateBtn", "tap LevelDropdown"},
              "Option[5]",
              {0.3, 0.5},
              "Ok"}}) {
        Play({"player tests/players/" + player + ".json", "restart"});
        for (const std::string& step : way)
            Play({step, "run 0.5"});
        const Box seen = *SeenPart(FindOnScreen(begun));
        // A spot of 0.5 and 0.2 means halfway across and a fifth of the way up from the lower
        // bound of the visible part.
        const Vec2 place = seen.min + seen.Size() * spot;
        // Eight clicks last 2.4 seconds, and the costly widget may not take one of them, however
        // early it comes to lie there.
        EXPECT_THAT(ClickOn(place, 8), Not(Contains(costly)));
        RunSeconds(0.5);
        // The counterpart: after a rest the same place does press it, so the case would notice if
        // the layout had moved.
        EXPECT_THAT(ClickOn(place, 1), ElementsAre(costly));
    }
}

/// The busy indicator covers the screen whenever the server takes more than a second.
TEST_F(ClickingOn, GoesOnCraftingWhenTheServerIsSlow)
{
    Play({"tap MenuBtn", "run 0.5", "tap Crafting", "run 0.5", "delay / 1.6 -1"});
    // Twenty clicks of 0.45 seconds last 9 seconds. More than five have to reach the button in
    // spite of the indicator that comes and goes.
    const std::vector<std::string> answered = ClickOn(PressPoint(FindOnScreen("Recipe7/CraftingBtn")), 20, 0.4);
    EXPECT_GT(std::ranges::count(answered, "CraftingBtn"), 5);
}

/// Some players double-click everything.
TEST_F(ClickingOn, TwiceLeavesOpenWhatThatOpens)
{
    // The clicks are 0.15 seconds apart. If the second one shut the menu again, the tile looked up
    // below would not be on the screen.
    ClickOn(PressPoint(FindOnScreen("MenuBtn")), 2, 0.1);
    RunSeconds(0.5);
    const Box tile = *SeenPart(FindOnScreen("SubMenu/DamageMeter"));
    ClickOn(tile.min + tile.Size() * Vec2{0.5, 0.8}, 2, 0.1);
    EXPECT_TRUE(FindOnScreen("PopupDamageMeter").IsActive());
}

TEST_F(ClickingOn, TwiceOpensTheMenuAndTwiceAgainShutsIt)
{
    const Vec2 place = PressPoint(FindOnScreen("MenuBtn"));
    // The same place holds MenuBtn while the menu is shut and MenuEndBtn while it is open, so the
    // name tells the state. A double click has to count as one change.
    for (const std::string left : {"MenuEndBtn", "MenuBtn"}) {
        ClickOn(place, 2, 0.1);
        RunSeconds(0.5);
        EXPECT_EQ(WidgetAt(place)->Owner().name, left);
    }
}

TEST_F(ClickingOn, ClaimsAllTasks)
{
    // Builds the quest lines anew at each call, so it sees what has been claimed in between.
    const auto claimable = [] {
        return std::ranges::count(QuestLines(*DataManager::Instance(), *TableManager::Instance(), QuestKind::Work),
                                  QuestLine::State::Claimable, &QuestLine::state);
    };
    for (GameData::Quest& quest : DataManager::Instance()->questList)
        quest.progress = quest.achieve + 1000;
    Play({"tap MenuBtn", "run 0.5", "tap SubMenu/Quest", "run 0.5"});
    EXPECT_GT(claimable(), 5);
    // The place is found once, so all the tasks have to be claimed without the hand moving.
    ClickOn(PressPoint(FindOnScreen("q_1/ReceiveBtn")), 50);
    EXPECT_EQ(claimable(), 0);
}

} // namespace
} // namespace game
