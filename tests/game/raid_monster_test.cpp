/*
 * Plays raids with two clients, Ann as master and Bo, to check that both see the same fight and
 * that neither can bend it with forged calls. Meet rewrites the tables so that one chosen monster
 * comes, gathers the two and starts the raid. Each client has its own copy of the monster, its own
 * effects and its own clock, so As or Await has to choose whose are read. Timing, lag, kills and
 * changes of master then test that damage, lost time and boss patterns stay in step.
 */
#include "game/battle/room_objects.h"
#include "game/core/pooly_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/hud/boss_bar.h"
#include "game/hud/ui_control_manager.h"
#include "game/startup/boot.h"
#include "tests/support/driven.h"
#include "tests/support/raid_party.h"

using namespace game;

namespace {

// Rows of the tables.
constexpr int Stroller = 1;
constexpr int Marcher = 3;
constexpr int Boss = 4;
constexpr int Earthquake = 6;
constexpr int Punishment = 7;

// All the damage below is measured against this: two hits of 30 and 70 kill a monster.
constexpr float Hp = 100;
constexpr int Reduction = 30;
constexpr std::string_view Marker = "VFXTargetMoveWarning";
constexpr std::string_view Bolt = "VFXPunishmentOfHeavenAtk";

/// Ann, who is the master, and Bo stand idle in a raid whose waves have one monster each.
struct RaidMonsters : DrivenTest {
    RaidMonsters() : DrivenTest(game::Boot) {}

    // Returns with Bo as the current client, so a call sent right afterwards comes from a member
    // who is not the master. Its assertions only leave this method, hence the
    // ASSERT_NO_FATAL_FAILURE around each call.
    void Meet(int monster, NumberList patterns = {})
    {
        ASSERT_TRUE(GatherRaid(*this, party, [&] {
            Service<PlayMode>().SetChangePlayMode();
            Tables& tables = *TableManager::Instance();
            std::vector waves = tables.multiRaidWaveInfoData.Rows();
            for (TableData::MultiRaidWaveInfo& wave : waves)
                wave = {wave.index, {monster}, Hp, 1,      monster == Marcher ? "Defense" : "Hunt",
                        wave.desc,  Reduction, 2,  "reset"};
            tables.multiRaidWaveInfoData.SetCollection(waves);
            std::vector kinds = tables.multiRaidMonInfoData.Rows();
            // Rows count from 1 and the vector from 0.
            kinds[Boss - 1].patternlist = patterns;
            tables.multiRaidMonInfoData.SetCollection(kinds);
        }));
        As("Ann");
        MultiManager::Instance()->SetReady();
        ASSERT_TRUE(Await("Bo", [] { return Enemy() != nullptr; }, 30));
    }

    void As(const std::string& member)
    {
        TakeUp(member);
        Game();
    }

    // The member stays current afterwards, also when the time runs out.
    bool Await(const std::string& member, const std::function<bool()>& holds, double seconds = 15)
    {
        As(member);
        return RunUntil(holds, seconds);
    }

    /// On that member's clock of the raid.
    double SecondsLeft(const std::string& member)
    {
        As(member);
        // The bar gives the share that is left, so 0.4 of a raid of 300 s means 120 s.
        return Hud<BossBar>().CurrentAdventTimer() * OnlineRaidBattleManager::Instance()->MultiRaidInfo().raidPlaytime;
    }

    // Null once the monster is gone. The pointer belongs to the current client's copy, so it has
    // to be fetched again after a change of member.
    static Character* Enemy()
    {
        const std::vector<Character*> all = Service<RoomObjects>().GetAllRoomObj();
        return all.empty() ? nullptr : all.front();
    }

    /// On the monster, as any client could send it.
    static void Send(std::string_view call, const auto&... arguments)
    {
        // Goes straight through the room view and thus past whatever the game would check before
        // sending. A monster has to be there.
        Enemy()->Owner().Get<RoomView>()->Send(call, To::All, 0, {ToMessagePack(arguments)...});
    }

    // The claimed actor is merely what the message says; the true sender is the client that is
    // current.
    static void Hit(double damage, int claimedActor = 2, int type = 0)
    {
        Send("RPC_MultiInputDamage", claimedActor, std::string("base_atk"), type, damage);
    }

    static int Out(std::string_view effect)
    {
        const Pool* pool = PoolyManager::Instance()->GetPool(PoolType::BossVFX);
        // Before the first boss effect there may be no pool, which counts as none out.
        return pool ? pool->CountOut(effect) : 0;
    }

    /// One for each member, and those beside them.
    static int MarksOfPunishment()
    {
        return 2 + static_cast<int>(TableManager::Instance()->mutationBossInfoData.Find(Punishment)->uniqueValue);
    }

    const std::array<std::string, 2> party{"Ann", "Bo"};
};

TEST_F(RaidMonsters, AHitCountsForItsTrueSenderAndForNoMoreThanWasLeft)
{
    ASSERT_NO_FATAL_FAILURE(Meet(Stroller));
    // Bo sends this in Ann's name, yet the 30 must count for him.
    Hit(30, 1);
    RunSeconds(0.3);
    As("Ann");
    // Only 70 are left, so the first of Ann's hits counts for 70 and the second for nothing. The
    // damage of both then adds up to exactly 100.
    Hit(250, 1);
    Hit(250, 1);
    RunSeconds(0.3);

    for (const std::string& member : party) {
        As(member);
        EXPECT_EQ(NetworkPlayer::OfActor(1)->totalDamage, 70) << member;
        EXPECT_EQ(NetworkPlayer::OfActor(2)->totalDamage, 30) << member;
        EXPECT_EQ(OnlineRaidBattleManager::Instance()->TotalDamage(), Hp) << member;
        EXPECT_FALSE(Enemy()) << member;
    }
}

TEST_F(RaidMonsters, AMemberCannotHealPoisonKillOrCommandAMonster)
{
    ASSERT_NO_FATAL_FAILURE(Meet(Boss));
    // Only the last of these is a valid hit, which leaves 100 - 20 = 80. A NaN let through would
    // spoil the health for good, as every sum with it is NaN again.
    for (const double damage : {-5.0, std::nan(""), std::numeric_limits<double>::infinity(), 20.0})
        Hit(damage);
    Hit(5, 2, 99);
    Send("Die");
    Send("RPC_ShowTargetMoveWarning", Vec2{});
    RunSeconds(0.3);

    for (const std::string& member : party) {
        As(member);
        EXPECT_EQ(Enemy()->currentHp, 80) << member;
        EXPECT_EQ(Out(Marker), 0) << member;
    }
}

TEST_F(RaidMonsters, AMasterCanNeitherFloodTheMapNorAimBeyondIt)
{
    ASSERT_NO_FATAL_FAILURE(Meet(Boss));
    As("Ann");
    // Even the master's calls are limited: Bo must see some markers but fewer than 50, although
    // the target lies close to the largest float.
    for (int count = 0; count < 50; ++count)
        Send("RPC_ShowTargetMoveWarning", Vec2{3e38f, -3e38f});
    RunSeconds(1);
    As("Bo");
    EXPECT_THAT(Out(Marker), testing::AllOf(testing::Gt(0), testing::Lt(50)));
}

TEST_F(RaidMonsters, ACopyFollowsTheMastersAndWalksOnWhenTheMasterHasLeft)
{
    ASSERT_NO_FATAL_FAILURE(Meet(Marcher));
    const Vec2 start = Enemy()->Position();
    ASSERT_TRUE(Await("Ann", [&] { return Enemy()->Position().y < start.y - 1; }));
    const Vec2 masters = Enemy()->Position();
    // Bo's copy has to take over from where the master's stood, without a jump.
    MultiManager::Instance()->LeaveForStage();
    As("Bo");
    EXPECT_LT(Distance(Enemy()->Position(), masters), 0.2f);

    Vec2 last;
    // The position is noted at each check, because it cannot be read once the monster is gone. The
    // last one shows that it walked straight down to the end line.
    ASSERT_TRUE(Await("Bo", [&] { return !Enemy() || (last = Enemy()->Position(), false); }));
    EXPECT_NEAR(last.x, start.x, 0.01);
    EXPECT_LT(last.y, -1.8f);
}

TEST_F(RaidMonsters, AMarcherWhoGetsThroughTakesItsTimeOnceFromEveryClock)
{
    ASSERT_NO_FATAL_FAILURE(Meet(Marcher));
    RunSeconds(3);
    const double left = SecondsLeft("Bo");
    const double start = Time().Seconds();
    ASSERT_TRUE(Await("Bo", [] { return Enemy()->Position().y < -1.6f; }));
    As("Ann");
    // Ann reports the marcher by hand just before it gets through by itself. Both reports carry
    // the same view id and may cost the 30 s only once.
    OnlineRaidBattleManager::Instance()->ReductionTime(Enemy()->Owner().Get<RoomView>()->ViewId());
    ASSERT_TRUE(Await("Bo", [] { return !Enemy(); }));
    // With 250 s left and 10 s passed since, 250 - 30 - 10 = 210 are expected.
    const double expected = left - Reduction - (Time().Seconds() - start);
    for (const std::string& member : party)
        EXPECT_NEAR(SecondsLeft(member), expected, 1) << member;
}

/// Whether the master loses the role just before a marcher gets through.
struct RaidMarchers : RaidMonsters, testing::WithParamInterface<bool> {};

TEST_P(RaidMarchers, TakeTheirTimeOnceFromEveryClockThoughTheyAreGoneBeforeTheMastersCallHasComeBack)
{
    ASSERT_NO_FATAL_FAILURE(Meet(Marcher));
    RunSeconds(3);
    for (const std::string& member : party) {
        As(member);
        Do("lag 1");
    }
    ASSERT_TRUE(Await("Ann", [] { return Enemy()->Position().y < -1.6f; }));
    // Ann is current here, and going to the background for a moment costs her the role of master.
    if (GetParam())
        Play({"background", "foreground"});
    const double before = SecondsLeft("Ann");
    RunSeconds(8);
    // The 8 s that were played and a single reduction: 200 s would become 162.
    EXPECT_NEAR(SecondsLeft("Ann"), before - 8 - Reduction, 1);
    EXPECT_NEAR(SecondsLeft("Bo"), SecondsLeft("Ann"), 1);
}

INSTANTIATE_TEST_SUITE_P(Masters, RaidMarchers, testing::Bool());

TEST_F(RaidMonsters, TheQuakeFollowsItsWarningAndShocksWhoeverStandsInIt)
{
    ASSERT_NO_FATAL_FAILURE(Meet(Boss, {Earthquake}));
    ASSERT_TRUE(Await("Bo", [] { return Out("VFXFloorWarning") == 1; }));
    const double warnedAt = Time().Seconds();
    const Vec2 boss = Enemy()->Position();
    // On the other side of the map from the boss, so Ann is at least 6 units away from the quake.
    const Vec2 away{boss.x > 0 ? -6.0f : 6.0f, 0};
    NetworkPlayer::Own()->PlaceAt(boss);
    As("Ann");
    NetworkPlayer::Own()->PlaceAt(away);

    ASSERT_TRUE(Await("Bo", [] { return NetworkPlayer::Own()->isShock; }, 3));
    EXPECT_NEAR(Time().Seconds() - warnedAt, 1.7, 0.2);
    EXPECT_LT(Distance(Enemy()->Position(), boss), 0.2f);
    As("Ann");
    EXPECT_FALSE(NetworkPlayer::Own()->isShock);
}

TEST_F(RaidMonsters, TheBossStandsStillThroughAPatternThatANewMasterFinishes)
{
    ASSERT_NO_FATAL_FAILURE(Meet(Boss, {Earthquake}));
    // By its second pattern it is on its way somewhere.
    ASSERT_TRUE(Await("Bo", [] { return Out("VFXEarthquakeAtk") == 1; }));
    ASSERT_TRUE(Await("Bo", [] { return Out("VFXFloorWarning") == 1; }));
    As("Ann");
    Do("kill");
    ASSERT_TRUE(Await("Bo", [] { return RoomClient::Main().IsMasterClient(); }, 1));
    // Noted after Bo has become master, so that any step he lets the boss take before the quake
    // would show.
    const Vec2 boss = Enemy()->Position();
    ASSERT_TRUE(Await("Bo", [] { return Out("VFXEarthquakeAtk") == 1; }, 3));
    EXPECT_LT(Distance(Enemy()->Position(), boss), 0.1f);
}

TEST_F(RaidMonsters, BoltsFallOnEveryMarkerAndTheBossTakesItsMarkersAlongWhenItDies)
{
    ASSERT_NO_FATAL_FAILURE(Meet(Boss, {Punishment}));
    const int marks = MarksOfPunishment();
    ASSERT_TRUE(Await("Bo", [&] { return Out(Marker) == marks; }));
    ASSERT_TRUE(Await("Bo", [&] { return Out(Bolt) == marks; }, 3));
    EXPECT_EQ(Out(Marker), 0);

    // The next round of markers is awaited, so that the boss dies while they are out and before
    // their bolts fall.
    ASSERT_TRUE(Await("Bo", [&] { return Out(Marker) == marks; }));
    Hit(Hp);
    RunSeconds(0.3);
    EXPECT_EQ(Out(Marker), 0);
}

TEST_F(RaidMonsters, NoBoltFallsWhereAMemberHasStoodWhoIsGone)
{
    ASSERT_NO_FATAL_FAILURE(Meet(Boss, {Punishment}));
    const int marks = MarksOfPunishment();
    ASSERT_TRUE(Await("Bo", [&] { return Out(Marker) == marks; }));
    // Bo is current after the wait, so it is his game that is killed. His marker has to vanish,
    // and one bolt fewer falls.
    Do("kill");
    EXPECT_TRUE(Await("Ann", [&] { return Out(Marker) == marks - 1; }, 0.5));
    ASSERT_TRUE(Await("Ann", [] { return Out(Bolt) > 0; }, 3));
    EXPECT_EQ(Out(Bolt), marks - 1);
}

TEST_F(RaidMonsters, ThePatternsGoOnAfterAnUnknownOneAndWhenTheMasterVanishesInTheMiddleOfOne)
{
    ASSERT_NO_FATAL_FAILURE(Meet(Boss, {999, 999, Punishment}));
    // Two full rounds show that the unknown patterns are passed over each time the list starts
    // again.
    for (int pattern = 0; pattern < 2; ++pattern) {
        ASSERT_TRUE(Await("Ann", [] { return Out(Marker) == 0; }));
        ASSERT_TRUE(Await("Ann", [] { return Out(Marker) > 0; }, 30));
    }
    Do("kill");

    ASSERT_TRUE(Await("Bo", [] { return RoomClient::Main().IsMasterClient(); }));
    // The old markers have to go first, so those that follow prove that the new master has begun a
    // pattern of his own.
    ASSERT_TRUE(Await("Bo", [] { return Out(Marker) == 0; }));
    EXPECT_TRUE(Await("Bo", [] { return Out(Marker) > 0; }, 30));
    EXPECT_TRUE(Await("Bo", [] { return Out(Bolt) > 0; }, 3));
}

TEST_F(RaidMonsters, WhoeverHasJustReachedTheRaidWinsItsFirstLevelAlone)
{
    Play({"player tests/players/new_raider.json", "go BattleScene", "tap AutoButton"});
    MultiManager::Instance()->CreateRoom({.title = "Alone", .level = 1, .isSingle = true});
    ASSERT_TRUE(RunUntil([] { return OnlineRaidBattleManager::Instance() && NetworkPlayer::Own(); }, 30));
    Play({"run 3", "tap ReadyBtn"});
    ASSERT_TRUE(RunUntil([] { return OnlineRaidBattleManager::Instance()->HasEnded(); }, 240));
    // A raid also ends when it is lost, so the win is checked separately.
    EXPECT_EQ(OnlineRaidBattleManager::Instance()->GameState(), MultiGameState::GameFinish);
}

} // namespace
