// A hand that clicks on at one place, whatever comes up there.

#include "engine/record/json.h"
#include "engine/widget/pointers.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/rewards/quest_rules.h"
#include "game/startup/boot.h"
#include "tests/support/driven.h"

#include <random>

namespace game {
namespace {

struct ClickingOn : DrivenTest {
    ClickingOn() : DrivenTest(game::Boot)
    {
        Play({"player tests/players/legend.json", "go BattleScene"});
        storeBtn = PressPoint(FindOnScreen("Store"));
        store = WidgetAt(storeBtn);
    }

    static const Pressable* WidgetAt(Vec2 place) { return Service<Pointers>().HitTest(place); }

    void ClickOn(Vec2 place, int times, double pause = 0.25)
    {
        for (int click = 0; click < times; ++click) {
            Press(place, 0.05);
            RunSeconds(pause);
        }
    }

    /// From wherever the last hand has ended.
    void OpenShop(const std::string& tab)
    {
        while (WidgetAt(storeBtn) != store)
            Play({"key back", "run 0.5"});
        Play({"tap Store", "run 0.5", "tap " + tab, "run 0.6"});
    }

    /// All that is held, by the currency.
    static std::vector<double> Purse()
    {
        std::vector<double> held;
        for (int type = 0; const Currency* currency = Currency::Of(static_cast<MoneyType>(type)); ++type)
            held.push_back(currency->Held(DataManager::Instance()->goods));
        return held;
    }

    Vec2 storeBtn;
    const Pressable* store;
};

/// One on each widget, seldom its middle.
std::vector<Vec2> Places(std::minstd_rand& random)
{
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
            OpenShop("DrawTab");
            const double before = DataManager::Instance()->goods.diamond;
            ClickOn(PressPoint(FindOnScreen(crate + "/Advanced")), clicks, pause);
            EXPECT_EQ(before - DataManager::Instance()->goods.diamond, 1000) << crate << ", " << clicks << " clicks";
        }
}

TEST_F(ClickingOn, AnywhereInTheShopSpendsOnlyByTheButtonOnWhichItBegan)
{
    const Pressable* touched = nullptr;
    Service<Pointers>().onTouch.Listen(Service<Pointers>(), [&](const Pressable* widget) { touched = widget; });
    std::minstd_rand random(1);
    for (const std::string tab :
         {"DrawTab", "GameTab", "PackageTab", "MoneyTab", "MileageTab", "EventTab", "HonorTab"}) {
        OpenShop(tab);
        for (const Vec2 place : Places(random)) {
            const Pressable* const first = WidgetAt(place);
            for (int click = 0; click < 20; ++click) {
                const std::vector<double> before = Purse();
                ClickOn(place, 1);
                if (!std::ranges::equal(before, Purse(), std::less_equal{}))
                    EXPECT_EQ(touched, first) << tab << ", " << ToJson(place);
            }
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
        Play({"restart", "until \"Touch to start\"", "tap TouchStartPanel", "until Notices", "run 1"});
        const Vec2 place = PressPoint(FindOnScreen(link));
        Play({"restart"});
        ClickOn(place, 60);
        EXPECT_EQ(pages, 0) << link;
        RunSeconds(0.5);
        ClickOn(place, 1);
        EXPECT_EQ(std::exchange(pages, 0), 1) << link;
    }
}

TEST_F(ClickingOn, ClaimsAllTasks)
{
    const auto claimable = [] {
        return std::ranges::count(QuestLines(*DataManager::Instance(), *TableManager::Instance(), QuestKind::Work),
                                  QuestLine::State::Claimable, &QuestLine::state);
    };
    for (GameData::Quest& quest : DataManager::Instance()->questList)
        quest.progress = quest.achieve + 1000;
    Play({"tap MenuBtn", "run 0.5", "tap SubMenu/Quest", "run 0.5"});
    EXPECT_GT(claimable(), 5);
    ClickOn(PressPoint(FindOnScreen("q_1/ReceiveBtn")), 50);
    EXPECT_EQ(claimable(), 0);
}

} // namespace
} // namespace game
