/*
 * Takes a signed-in player through different ways of being away and checks how many seconds are
 * offered or remain unpaid. Two clocks are at play: LetPass moves only the services' time, while
 * Minimise steps the paused world. Suspend and Crash build on these to bring about waking and
 * restarting. The offers arrive through the returnedFromAway event, and UnpaidTimeAway is read
 * after a crash, so that a sum which was only held in memory would not count.
 */
#include "game/core/scene_type.h"
#include "game/server/synchronous_manager.h"
#include "game/server/time_away.h"
#include "tests/support/device.h"

using namespace game;
using backend::Fault;

namespace {

constexpr int Hour = 3600;

struct TimeAway : PlayingTest {
    TimeAway() { EXPECT_TRUE(Ask(Api().SavedNickName("Mina"))); }

    /// The game's own clock stands still, as it does while the computer sleeps or the game is closed.
    void LetPass(int seconds) { services.SetTime(services.Now() + std::chrono::seconds(seconds)); }

    // Pausing must come before the steps and resuming after them, since the pair marks the
    // absence. With 0 seconds it is a bare pause and return.
    void Minimise(int seconds)
    {
        world->SetPaused(true);
        world->Step(ToTicks(seconds));
        world->SetPaused(false);
    }

    // The services' time jumps before the pause is announced, so the game hears of it only when
    // the hour is already over.
    void Suspend(int seconds)
    {
        LetPass(seconds);
        Minimise(0);
    }

    // Faults are cleared first, so that the new start reaches the services and no fault leaks into
    // the next case.
    void Crash()
    {
        services.ClearFaults();
        AfterRestart();
    }
};

} // namespace

TEST_F(TimeAway, IsOfferedFromFiveMinutesOnAndPaidOnce)
{
    std::vector<int64_t> offers;
    SynchronousManager::Instance()->returnedFromAway.Listen(Player(), [&](TimeSpan away) {
        offers.push_back(away.count());
        InBackground(Api().SaveOfflineReward({.money = true}));
    });
    GameManager::Instance()->isUILoadComplete = true;
    // 298 seconds stay below the limit of 300 and bring no offer. The 0 comes right after 300 was
    // paid, so a second offer would show up as a third entry.
    for (const int seconds : {298, 300, 0, 86'400}) {
        Minimise(seconds);
        RunSeconds(1);
    }
    // The server tells whole seconds, so the moment of leaving is only known to one.
    EXPECT_THAT(offers, testing::ElementsAre(testing::AnyOf(300, 301), testing::AnyOf(86'400, 86'401)));
    Crash();
    EXPECT_EQ(UnpaidTimeAway().count(), 0);
}

TEST_F(TimeAway, IsOfferedAfterALoadOnceTheHudIsThere)
{
    std::vector<int64_t> offers;
    SynchronousManager::Instance()->returnedFromAway.Listen(Player(),
                                                            [&](TimeSpan ts) { offers.push_back(ts.count()); });
    NetworkManager::Instance()->Start(Api().WaitLoadOfflinePopup(TimeSpan(Hour)));
    // The hour is known already, but must be held back until isUILoadComplete is set, and then be
    // offered exactly once.
    RunSeconds(2);
    EXPECT_TRUE(offers.empty());
    GameManager::Instance()->isUILoadComplete = true;
    RunSeconds(2);
    EXPECT_THAT(offers, testing::ElementsAre(Hour));
}

TEST_F(TimeAway, OutlastsSavesAndCrashesHoweverThePlayerLeft)
{
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"minimised", [&] { Minimise(Hour); }},
        {"suspended long after the last save", [&] { RunSeconds(50), Suspend(Hour); }},
        {"closed", [&] { LetPass(Hour), Crash(); }},
        {"closed overnight, with a new day to save at once",
         [&] {
             // Half past eleven plus an hour is past midnight, so the login and LoadGoods meet a
             // new date before the absence is paid.
             services.SetTime(*backend::ParseTime("2026-01-06 23:30:00"));
             Ask(Api().LoadPost());
             Ask(Saves().Send({.money = true}));
             LetPass(Hour);
             Restart();
             Ask(Api().Login(Auth::Guest, userId));
             Ask(Api().LoadGoods(true));
             Crash();
         }},
        {"the pause's save gets through only after waking",
         [&] {
             services.Inject({Fault::Fail, "item_proc"});
             world->SetPaused(true);
             LetPass(Hour);
             RunSeconds(3);
             world->SetPaused(false);
         }},
        {"killed right after waking", [&] { Suspend(Hour), Crash(); }},
        {"no network on waking, and a restart",
         [&] {
             services.Inject({Fault::Fail, "user_info", Fault::Always});
             Suspend(Hour);
             RunSeconds(30);
             EXPECT_EQ(world->HowItEnded(), Ending::Restart);
             Crash();
         }},
    };
    for (const auto& [name, leave] : ways) {
        leave();
        // A minute of play follows, and must not be counted: 3600 + 61 would miss the tolerance of
        // 30 seconds.
        RunSeconds(61);
        Crash();
        EXPECT_NEAR(UnpaidTimeAway().count(), Hour, 30) << name;
        // Paying empties the account of absence, or the next way would start with an hour already
        // owed.
        EXPECT_TRUE(Ask(Api().SaveOfflineReward({.money = true})));
    }
}

TEST_F(TimeAway, IsNeitherTimePlayedWithoutASaveNorTimeThatRunsBackwards)
{
    GameManager::Instance()->sceneType = SceneType::StoryScene;
    world->Step(ToTicks(Hour));
    EXPECT_TRUE(Ask(Api().LoadGoods(true)));

    world->SetPaused(true);
    // The clock is an hour earlier on return than on leaving, which must count as 0 and not as
    // -3600.
    services.SetTime(services.Now() - std::chrono::hours(1));
    world->SetPaused(false);
    RunSeconds(1);
    EXPECT_EQ(UnpaidTimeAway().count(), 0);
}
