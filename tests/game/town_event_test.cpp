/*
 * Plays the town's boss event with several clients at once and checks that they agree on the
 * countdown, the hits left, the kill and the rest that follows it. The helpers take a client's
 * name and take that client up before touching anything, because the event manager and the scene
 * are reached through calls that name no client. The client stays in hand afterwards, so commands
 * such as "kill" or "background" act on whoever was named last. Hits and news travel between
 * clients while time runs, which is why short runs stand between an action and its check.
 */
#include "game/avatar/network_player.h"
#include "game/core/constants.h"
#include "game/rooms/room_client.h"
#include "game/startup/boot.h"
#include "game/town/town_battle_manager.h"
#include "game/town/town_boss_monster.h"
#include "tests/support/driven.h"

using namespace game;
using namespace testing;

namespace {

using enum MultiGameState;

constexpr std::string_view Victory = "You defeated the Black Rabbit!";

/// Ann is the master, and Bob the second member.
struct TownEvent : DrivenTest {
    TownEvent() : DrivenTest(game::Boot)
    {
        // The order matters: whoever enters first becomes the master.
        Enter("Ann");
        Enter("Bob");
    }

    void Enter(const std::string& name) { Play({"client " + name, "go TownScene"}); }

    // Instance() takes no client, so TakeUp and Game have to come before it. A client without a
    // manager ends the test with its name instead of a null dereference.
    TownBattleManager& EventOf(const std::string& name)
    {
        TakeUp(name);
        Game();
        if (!TownBattleManager::Instance())
            throw std::runtime_error(name + " has no event");
        return *TownBattleManager::Instance();
    }

    void Summon(const std::string& name)
    {
        EventOf(name).BossSummon();
        // Outlasts the countdown of three seconds, so the boss stands there on return. If the
        // summons is refused, as during the rest, this merely passes the time.
        RunSeconds(3.6);
    }

    /// One hit a frame; they may still be on their way afterwards.
    void Strike(const std::string& name, int hits)
    {
        // The boss is asked for anew before each hit, since the one before may have removed it;
        // the loop then ends early.
        for (; hits > 0 && EventOf(name).Boss(); --hits, RunFrames(1))
            EventOf(name).Boss()->Damage(SkillCode::BaseAttack, 1, false);
    }

    void Finish(const std::string& name)
    {
        // Counts what this client knows to be left, so hits of others must have arrived before the
        // call, or it strikes more often than needed.
        Strike(name, EventOf(name).HitsLeft());
        RunSeconds(0.5);
    }

    int BossesSeenBy(const std::string& name)
    {
        // Called for its switch to the named client; the scene searched below is then that
        // client's.
        EventOf(name);
        return std::ssize(Service<Scene>().Root().FindAll<TownBossMonster>(Search::ActiveOnly));
    }

    bool IsToldOfVictory(const std::string& name)
    {
        TakeUp(name);
        return Do("tree").find(Victory) != std::string::npos;
    }

    /// As a program that is not this game might.
    void Forge(Component& on, std::string_view call, auto... arguments)
    {
        // Goes out through the object's own view and so passes by the manager's methods and their
        // checks. To::Others leaves the sender out, so the effect has to be looked for on another
        // client.
        on.Owner().Get<RoomView>()->Send(call, To::Others, 0, {ToMessagePack(arguments)...});
    }
};

TEST(TownEventAlone, IsPlayedByItsButtonsInTheOfflineRoom)
{
    driver::Driver game(Boot);
    // The room service fails before the town is entered, so the client ends up in the solo room.
    for (const char* command : {"fail /rooms -1", "player tests/players/veteran.json", "go TownScene", "until Solo 1"})
        game.Do(command);
    NetworkPlayer::Own()->StandAt({0, -2.1f});
    for (const char* command : {"run 0.3", "tap TownBossBtn", "run 3.5"})
        game.Do(command);

    const TownBattleManager& event = *TownBattleManager::Instance();
    // The limit of 80 rounds lets the test fail instead of running on for ever if the boss cannot
    // be beaten.
    for (int round = 0; event.Boss() && round < 80; ++round) {
        NetworkPlayer::Own()->StandAt(event.Boss()->Position() + Vec2{1, 0});
        for (const char* key : {"1", "4", "5", "6", "space"})
            game.Do(fmt::format("key {} 0.5", key));
    }
    NetworkPlayer::Own()->StandAt({0, -2.1f});
    game.RunSeconds(2);
    // Matches 04:50 to 04:59, so the rest is just under five minutes shortly after the kill.
    EXPECT_THAT(game.Do("read TownBossState"), StartsWith("04:5"));
}

TEST_F(TownEvent, TheBossStrollsAsFastAsItsTemplateSays)
{
    Summon("Ann");
    auto& boss = dynamic_cast<TownBossMonster&>(*EventOf("Ann").Boss());
    for (const float speed : {0.0f, 3.0f}) {
        boss.moveSpeed = speed;
        // Lets a stroll begun at the former speed come to its end before the position is taken; at
        // speed 0 the boss must then stay exactly where it is.
        RunSeconds(15);
        const Vec2 before = boss.Position();
        RunSeconds(7);
        EXPECT_EQ(boss.Position() != before, speed > 0);
    }
}

TEST_F(TownEvent, AllCountTheSameHitsAndOnlyThoseWhoStruckAreToldOfTheKillOnce)
{
    // Ann's countdown has hardly begun when Bob summons too, and still a single boss may come.
    EventOf("Ann").BossSummon();
    Summon("Bob");
    EXPECT_EQ(BossesSeenBy("Ann"), 1);
    EXPECT_EQ(BossesSeenBy("Bob"), 1);

    // Ann goes on striking while Cyd comes in over a slow line.
    Strike("Bob", 30);
    RunSeconds(0.3);
    // Repeats on Ann's boss every 0.1 seconds while the commands below are busy with Cyd, so that
    // hits fall before, during and after his entrance.
    EventOf("Ann").Boss()->CallRepeatedly(
        "strike", 0, 0.1, [] { TownBattleManager::Instance()->Boss()->Damage(SkillCode::BaseAttack, 1, false); });
    Play({"client Cyd", "lag 0.3", "go TownScene", "run 1"});
    EventOf("Ann").Boss()->CancelCalls("strike");
    RunSeconds(1);
    const int left = EventOf("Ann").HitsLeft();
    // Bob made 30 hits, so falling below this bound takes at least 31 from Ann: 30 + 31 = 61.
    EXPECT_LT(left, EventOf("Ann").MaxScore() - 60);
    for (const char* name : {"Ann", "Bob", "Cyd"})
        EXPECT_EQ(EventOf(name).Boss()->currentHp, left) << name;

    // Stops one short of the kill, so that the last hit is Bob's while Ann has struck too and Cyd
    // has not.
    Strike("Ann", left - 1);
    RunSeconds(0.5);
    EXPECT_FALSE(IsToldOfVictory("Ann"));
    Finish("Bob");
    EXPECT_TRUE(IsToldOfVictory("Ann"));
    EXPECT_FALSE(IsToldOfVictory("Cyd"));
    EXPECT_TRUE(IsToldOfVictory("Bob"));
    EXPECT_TRUE(RoomClient::Main().IsMasterClient());

    ASSERT_TRUE(RunUntil([&] { return !IsToldOfVictory("Bob"); }, 4));
    // The message has gone by now; twelve looks a second apart make sure that it does not come
    // back.
    for (int second = 0; second < 12; ++second, RunSeconds(1))
        ASSERT_FALSE(IsToldOfVictory("Bob"));
    for (const char* name : {"Ann", "Bob", "Cyd"}) {
        EXPECT_EQ(EventOf(name).GameState(), GameFinish) << name;
        EXPECT_EQ(BossesSeenBy(name), 0) << name;
    }
}

TEST_F(TownEvent, WhoeverCameWhileAllWereAwayLearnsOfTheEarlierHitsAndSoDoThoseWhoCameAfterHim)
{
    Summon("Ann");
    Strike("Ann", 40);
    // With Ann killed, Bob is the only member left and he is in the background, so nobody can tell
    // Cyd of the 40 hits until Bob returns.
    Play({"run 0.3", "client Bob", "background", "client Ann", "kill"});
    Enter("Cyd");
    Strike("Cyd", 5);
    Enter("Dan");
    Play({"client Bob", "foreground", "run 0.5"});
    // The 40 earlier hits and Cyd's 5 must add up to 45 for all three, whether they saw them, came
    // later or were away.
    for (const char* name : {"Bob", "Cyd", "Dan"})
        EXPECT_EQ(EventOf(name).HitsLeft(), EventOf(name).MaxScore() - 45) << name;
}

TEST_F(TownEvent, WhoeverComesWhileTheOnlyOneIsAwaySharesHisCountdownAndHisRest)
{
    const auto comeWhileAnnIsAway = [this] {
        Play({"client Ann", "background"});
        Enter("Bob");
        Play({"client Ann", "foreground", "run 6"});
    };
    // Bob has entered in the constructor and must leave first, or Ann would not be the only one.
    Play({"client Bob", "go BattleScene", "run 5"});
    EventOf("Ann").BossSummon();
    RunSeconds(1);
    comeWhileAnnIsAway();
    EXPECT_EQ(BossesSeenBy("Ann"), 1);
    EXPECT_EQ(BossesSeenBy("Bob"), 1);

    Finish("Bob");
    // Finish has left Bob in hand, so it is he who goes. After these 20 seconds a rest begun
    // afresh on his return would be far more than half a second off.
    Play({"go BattleScene", "run 20"});
    comeWhileAnnIsAway();
    EXPECT_EQ(EventOf("Bob").GameState(), GameFinish);
    EXPECT_NEAR(EventOf("Bob").RestSecondsLeft(), EventOf("Ann").RestSecondsLeft(), 0.5);
}

TEST_F(TownEvent, ANewcomerSharesTheRestAfterWhichTheBossCanBeCalledAgain)
{
    Summon("Ann");
    Finish("Ann");
    RunSeconds(20);
    Play({"client Bob", "kill"});
    Enter("Cyd");
    EXPECT_NEAR(EventOf("Cyd").RestSecondsLeft(), EventOf("Ann").RestSecondsLeft(), 0.5);
    // Now Cyd alone knows of the rest, and his own summons must still be refused.
    Play({"client Ann", "kill"});
    Summon("Cyd");
    EXPECT_EQ(EventOf("Cyd").GameState(), GameFinish);

    RunSeconds(EventOf("Cyd").RestSecondsLeft() + 0.1);
    Summon("Cyd");
    ASSERT_EQ(BossesSeenBy("Cyd"), 1);
    // Full health shows that no hits of the former fight are carried over.
    EXPECT_EQ(EventOf("Cyd").Boss()->currentHp, EventOf("Cyd").MaxScore());
}

TEST_F(TownEvent, ANewcomerCannotEndTheRestBeforeHeHasHeardOfIt)
{
    Summon("Ann");
    Finish("Ann");
    // Ann is in hand, so it is her line that becomes slow, and her word of the rest reaches Cyd
    // late.
    Play({"run 2", "lag 2"});
    Enter("Cyd");
    Summon("Cyd");
    for (const char* name : {"Ann", "Bob", "Cyd"})
        EXPECT_EQ(EventOf(name).GameState(), GameFinish) << name;
}

TEST_F(TownEvent, TheSummonerWhoLooksAwayAsTheCountdownEndsCountsTheHitsMadeMeanwhile)
{
    Play({"client Ann", "lag 0.3"});
    EventOf("Ann").BossSummon();
    // She goes into the background just after the three seconds of the countdown, and Bob's ten
    // hits fall into her absence.
    Play({"run 3.3", "background", "run 1.5"});
    Strike("Bob", 10);
    Play({"run 0.5", "client Ann", "foreground", "run 0.5"});
    EXPECT_EQ(EventOf("Ann").HitsLeft(), EventOf("Ann").MaxScore() - 10);
}

TEST_F(TownEvent, TheRestGoesOnForWhoIsAway)
{
    Summon("Ann");
    Finish("Ann");
    // If Bob's rest stood still in the background, he would come back about 60 seconds behind Ann.
    Play({"client Bob", "background", "client Ann", "run 60", "client Bob", "foreground", "run 0.1"});
    EXPECT_NEAR(EventOf("Bob").RestSecondsLeft(), EventOf("Ann").RestSecondsLeft(), 0.5);
}

/// What happens to the master, and how many seconds after the summons.
struct TownEventWithoutItsMaster : TownEvent, WithParamInterface<std::tuple<const char*, double>> {};

TEST_P(TownEventWithoutItsMaster, GoesOnToItsEnd)
{
    const auto [mishap, seconds] = GetParam();
    EventOf("Ann").BossSummon();
    RunSeconds(seconds);
    // EventOf has left Ann in hand, so the mishap strikes her; Bob is taken up after it.
    Play({mishap, "client Bob", "run 4"});
    ASSERT_EQ(BossesSeenBy("Bob"), 1);

    const Vec2 before = EventOf("Bob").Boss()->Position();
    // The boss has to go on strolling, which shows that somebody still moves it now that Ann is
    // gone.
    EXPECT_TRUE(RunUntil([&] { return Distance(EventOf("Bob").Boss()->Position(), before) > 0.2f; }, 15));
    Finish("Bob");
    EXPECT_TRUE(IsToldOfVictory("Bob"));
    RunSeconds(3);
    EXPECT_EQ(EventOf("Bob").GameState(), GameFinish);

    // The view makes this a comparison of text; two plain pointers would be compared by address. A
    // killed client has to be started again, the others come to the foreground.
    Play({"client Ann", mishap == std::string_view("kill") ? "restart" : "foreground", "go TownScene", "run 3"});
    EXPECT_EQ(EventOf("Ann").GameState(), GameFinish);
    EXPECT_EQ(BossesSeenBy("Ann"), 0);
}

INSTANTIATE_TEST_SUITE_P(Mishaps, TownEventWithoutItsMaster,
                         Values(std::tuple("kill", 1.0), std::tuple("kill", 5.0), std::tuple("background", 3.05),
                                std::tuple("background", 5.0), std::tuple("cut /rooms", 5.0),
                                std::tuple("go BattleScene", 2.6)));

TEST_F(TownEvent, TheBossIsRemovedThoughItsKillerVanishesWithTheLastHit)
{
    Summon("Ann");
    Strike("Bob", 1);
    RunSeconds(0.3);
    Finish("Ann");
    Play({"kill", "client Bob", "run 4"});
    EXPECT_EQ(EventOf("Bob").GameState(), GameFinish);
    EXPECT_EQ(BossesSeenBy("Bob"), 0);
}

TEST_F(TownEvent, AMasterCannotSpoilItForThoseWhoStay)
{
    // Takes Ann up, so that the calls below go out from the master's client.
    EventOf("Ann");
    RoomClient::Main().InstantiateRoomObject("TownBoss", {});
    RoomClient::Main().Destroy(*EventOf("Ann").Owner().Get<RoomView>());
    Play({"run 0.5", "kill", "client Bob", "run 1"});
    Summon("Bob");
    EXPECT_EQ(BossesSeenBy("Bob"), 1);
    Finish("Bob");
    EXPECT_TRUE(IsToldOfVictory("Bob"));
}

TEST_F(TownEvent, TheServersLockStopsTheSummonsAndNoStrangerCanKeepItsBoxOpen)
{
    Do(R"(server {"locks": {"msg": "Shut for today", "menu": {"snow_lock": "Y"}}})");
    Enter("Cyd");
    Summon("Cyd");
    Play({R"(until "Shut for today" 1)", "tap PopupSystem/Ok", "run 0.5"});
    EXPECT_EQ(EventOf("Ann").GameState(), None);

    // The box may come up once for a forged summons; after it is closed, a forged return to None
    // and a second summons must not bring it back.
    Forge(EventOf("Bob"), "RPC_BossSummon", 2);
    Play({"client Cyd", R"(until "Shut for today" 1)", "run 0.5", "tap PopupSystem/Ok"});
    Forge(EventOf("Ann"), "RPC_SetGameState", static_cast<int>(None));
    RunSeconds(0.2);
    Forge(EventOf("Bob"), "RPC_BossSummon", 2);
    Play({"client Cyd", "run 0.5"});
    EXPECT_THAT(Do("tree"), Not(HasSubstr("Shut for today")));
}

TEST_F(TownEvent, TheMasterCannotBeMadeToAnswerWithoutEnd)
{
    EventOf("Ann");
    const size_t sentBefore = RoomClient::Main().Traffic().sentBytes;
    for (int request = 0; request < 1000; ++request)
        Forge(EventOf("Bob"), "RPC_InitBattleInfoRequest", 2);
    Play({"client Ann", "run 1"});
    Game();
    // Fewer than 1000 bytes for 1000 requests is less than one byte each, so most of them must
    // have gone unanswered.
    EXPECT_LT(RoomClient::Main().Traffic().sentBytes - sentBefore, 1000);
}

TEST_F(TownEvent, AMasterWhoCallsTheCountdownInTheMiddleOfAFightSetsNoneAgainstAnother)
{
    Summon("Ann");
    Strike("Ann", 40);
    RunSeconds(0.3);
    Enter("Cyd");
    Forge(EventOf("Ann"), "RPC_SetGameState", static_cast<int>(GameWait));
    RunSeconds(4);
    // Bob saw the boss come and Cyd joined after 40 hits. If the forged countdown started one of
    // them afresh and not the other, their counts would part.
    EXPECT_EQ(EventOf("Bob").HitsLeft(), EventOf("Cyd").HitsLeft());
}

TEST_F(TownEvent, ForgedCallsChangeNothingOrStayInBounds)
{
    // Only the master is believed.
    Forge(EventOf("Bob"), "RPC_SetGameState", static_cast<int>(GameStart));
    Forge(EventOf("Bob"), "RPC_GameWaitCount", 1.0f);
    RunSeconds(0.5);
    EXPECT_EQ(EventOf("Ann").GameState(), None);

    // Even from the master, none of these numbers may move Bob from None, nor may the battle info
    // sent after them.
    for (const int state : {-1, 1, 2, 6, INT_MAX})
        Forge(EventOf("Ann"), "RPC_SetGameState", state);
    Forge(EventOf("Ann"), "RPC_InitBattleInfo", static_cast<int>(GameStart), INT_MAX, 0.0f, 0.0f);
    RunSeconds(0.5);
    EXPECT_EQ(EventOf("Bob").GameState(), None);

    // The countdown is never longer than its three seconds.
    Forge(EventOf("Ann"), "RPC_GameWaitCount", -1e30f);
    RunSeconds(3.5);
    EXPECT_EQ(EventOf("Bob").GameState(), GameStart);

    // Whoever has seen the boss come needs nobody to tell him of its wounds.
    Forge(EventOf("Ann"), "RPC_InitBattleInfo", static_cast<int>(GameStart), INT_MAX, 0.0f, 0.0f);
    RunSeconds(0.5);
    EXPECT_EQ(EventOf("Bob").HitsLeft(), EventOf("Bob").MaxScore());
}

} // namespace
