/*
 * Plays online raids with several game clients in one program, switching between them by name. Ann
 * and Bo are gathered before each test, and some tests bring in others. As makes one client
 * current, and the raid, room and HUD then answer for that client, so a result has to be read
 * after switching to whoever should see it. The tests cover calls that come out of turn, clients
 * that go away, join late or fall silent, and a change of the room's master.
 */
#include "game/battle/room_objects.h"
#include "game/core/scene_type.h"
#include "game/flow/scene_move_manager.h"
#include "game/hud/boss_bar.h"
#include "game/hud/ui_control_manager.h"
#include "game/rooms/room_visit.h"
#include "game/startup/boot.h"
#include "tests/support/driven.h"
#include "tests/support/raid_party.h"

using namespace game;

namespace {

struct RaidCourse : DrivenTest {
    RaidCourse() : DrivenTest(game::Boot) {}

    void SetUp() override
    {
        // ASSERT_TRUE returns from the function it stands in, which GoogleTest allows in SetUp but
        // not in a constructor. Tests begin as Ann, who is the room's master.
        ASSERT_TRUE(GatherRaid(*this, std::array<std::string, 2>{"Ann", "Bo"}));
        As("Ann");
    }

    void As(const std::string& client)
    {
        TakeUp(client);
        Game();
    }

    static OnlineRaidBattleManager& Raid() { return *OnlineRaidBattleManager::Instance(); }

    /// As a tampered program would.
    void Forge(const Component& through, std::string_view call, const auto&... arguments)
    {
        // The call goes straight through the object's RoomView, past whatever the sender's own
        // methods would check, and to the others rather than the sender. The 0.2 seconds let it
        // arrive before anything is read.
        through.Owner().Get<RoomView>()->Send(call, To::Others, 0, {ToMessagePack(arguments)...});
        RunSeconds(0.2);
    }

    void StartAsCyJoins()
    {
        // The room's name is read while Ann is current, since Play switches to Cy. His lag keeps
        // him busy joining when Ann sees three members and starts.
        const std::string room = RoomClient::Main().CurrentRoom()->name;
        Play({"client Cy", "player tests/players/new_raider.json", "go BattleScene", "lag 0.3"});
        MultiManager::Instance()->JoinRoom(room);
        As("Ann");
        ASSERT_TRUE(RunUntil([] { return RoomClient::Main().Members().size() == 3; }, 20));
        MultiManager::Instance()->SetReady();
    }

    double SecondsLeft(const std::string& member)
    {
        As(member);
        // The timer is a fraction of the playtime: 0.5 of 100 seconds would be 50. The member
        // stays current afterwards.
        return Hud<BossBar>().CurrentAdventTimer() * Raid().MultiRaidInfo().raidPlaytime;
    }

    bool ReachesRound(int round, double seconds = 20)
    {
        return RunUntil([round] { return Raid().Round() == round; }, seconds);
    }
};

TEST_F(RaidCourse, AMemberCannotStartItNorSpeakForAnother)
{
    As("Bo");
    Forge(*RaidMember::Local(), "RPC_SetIsReady", true);
    Forge(Raid(), "RPC_SetGameState", 3);
    Forge(Raid(), "RPC_KickPlayer", std::vector{1});
    // The pause is the one call of the four that may take effect, and its message has to name the
    // sender.
    Forge(Raid(), "RPC_PauseGame", true, 1);

    As("Ann");
    EXPECT_FALSE(Raid().IsUnderWay());
    EXPECT_FALSE(MultiManager::Instance()->isKick);
    EXPECT_THAT(Do("read PauseMessage"), testing::HasSubstr("Bo"));
}

TEST_F(RaidCourse, AMasterCannotSkipAPartOfIt)
{
    // Six numbers in three calls and two more calls make 20, so at 0.2 seconds each this also lets
    // 4 seconds pass. It leaves Ann current.
    const auto talkNonsense = [this] {
        As("Ann");
        for (const int number : {INT_MIN, -1, 0, 4, 99, INT_MAX})
            for (const char* call : {"RPC_SetGameState", "RPC_StartRound", "RPC_WavePlayerSpawn"})
                Forge(Raid(), call, number);
        Forge(Raid(), "RPC_GameWaitCount", -1e30f);
        Forge(Raid(), "RPC_KickPlayer", std::vector{-1, 99});
    };
    talkNonsense();
    Forge(Raid(), "RPC_StartRound", 1);
    Forge(Raid(), "RPC_StartOnlineRaidTimer");
    Forge(Raid(), "RPC_EndOnlineRaid", true, 1.0f);
    As("Bo");
    EXPECT_FALSE(Raid().IsUnderWay() || Raid().HasEnded());

    As("Ann");
    MultiManager::Instance()->SetReady();
    ASSERT_TRUE(ReachesRound(1));
    talkNonsense();
    // Round 2 is the next in order, yet this comes while round 1 is still being fought. Bo is
    // asked for the outcome, as the calls go to the others and not to Ann.
    Forge(Raid(), "RPC_StartRound", 2);
    Forge(Raid(), "RPC_SetGameState", 5);
    Forge(Raid(), "RPC_EndOnlineRaid", true, 1.0f);
    As("Bo");
    EXPECT_EQ(Raid().Round(), 1);
    EXPECT_EQ(Raid().GameState(), MultiGameState::GameStart);
    EXPECT_FALSE(Raid().HasEnded());
}

TEST_F(RaidCourse, AMemberCannotCallAWaveOff)
{
    MultiManager::Instance()->SetReady();
    ASSERT_TRUE(RunUntil([] { return RaidMember::Local()->State() == OnlineRaidPlayerState::Wave_PlayerSpawn; }, 20));
    As("Bo");
    RunSeconds(0.3);
    RaidMember::SetOnlineRaidPlayerState(OnlineRaidPlayerState::Playing);
    As("Ann");
    EXPECT_TRUE(RunUntil([] { return Service<RoomObjects>().GetRoomObjCount() >= 5; }, 3));
}

TEST_F(RaidCourse, AMasterWhoHasJustLostTheRoleDoesNotSetOutAlone)
{
    // Going to the background costs Ann the role, but with the lag she has not heard so yet, which
    // the assertion below makes sure of.
    Play({"lag 0.3", "background", "foreground"});
    As("Ann");
    ASSERT_TRUE(RoomClient::Main().IsMasterClient());
    MultiManager::Instance()->SetReady();
    RunSeconds(2);
    EXPECT_FALSE(Raid().IsUnderWay());
}

TEST_F(RaidCourse, WhoGoesAwayWhileJoiningIsPutOut)
{
    StartAsCyJoins();
    Play({"client Cy", "background"});
    As("Ann");
    EXPECT_TRUE(ReachesRound(1, 30));
}

TEST_F(RaidCourse, AMasterWhoStaysAwayIsToldSo)
{
    for (const bool isUnderWay : {false, true}) {
        if (isUnderWay) {
            ASSERT_TRUE(GatherRaid(*this, std::array<std::string, 2>{"Cy", "Di"}));
            As("Cy");
            MultiManager::Instance()->SetReady();
            ASSERT_TRUE(ReachesRound(1));
        }
        // For longer than any raid lasts.
        Play({"pause 200", "language English", "until \"You were away for too long\" 10"});
    }
}

TEST_F(RaidCourse, TheClockRunsOnForWhoIsAway)
{
    MultiManager::Instance()->SetReady();
    ASSERT_TRUE(ReachesRound(1));
    RunSeconds(1);
    Play({"client Bo", "background", "client Ann", "run 8", "client Bo", "foreground", "run 0.6"});
    // Had Bo's clock stood still, the two would be about 8 seconds apart. Each call switches
    // client first, so the order in which the arguments are evaluated does not matter.
    EXPECT_NEAR(SecondsLeft("Bo"), SecondsLeft("Ann"), 0.5);
}

TEST_F(RaidCourse, TheClockAlsoRunsForWhoIsAwayWhenItStarts)
{
    Do("lag 0.3");
    MultiManager::Instance()->SetReady();
    As("Bo");
    // Bo leaves after loading and before the clock starts, so on his return he must find out how
    // much of it is gone.
    ASSERT_TRUE(RunUntil([] { return RaidMember::Local()->State() == OnlineRaidPlayerState::LoadingClear; }, 20));
    Play({"background", "client Ann", "run 8", "client Bo", "foreground", "run 0.1"});
    EXPECT_NEAR(SecondsLeft("Bo"), SecondsLeft("Ann"), 0.5);
}

TEST_F(RaidCourse, AMemberGoesBackToTheStageIfTheRaidIsTakenAwayInTheCountdown)
{
    MultiManager::Instance()->SetReady();
    RunSeconds(2);
    RoomClient::Main().Destroy(*Raid().Owner().Get<RoomView>());
    As("Bo");
    EXPECT_TRUE(RunUntil([] { return SceneMoveManager::Instance()->currentSceneType == SceneType::BattleScene; }, 10));
}

TEST_F(RaidCourse, WhoMissesAWholeWaveCatchesUp)
{
    MultiManager::Instance()->SetReady();
    ASSERT_TRUE(ReachesRound(1));
    // Bo has reported every step that Ann needs for the wave, but has not heard his own last report yet.
    const auto stateOfBo = [] { return NetworkPlayer::OfActor(2)->Owner().Get<RaidMember>()->State(); };
    As("Bo");
    Do("lag 0.3");
    As("Ann");
    ASSERT_TRUE(RunUntil([&] { return stateOfBo() == OnlineRaidPlayerState::Wave_PlayerSpawn; }, 5));
    Play({"client Bo", "background", "client Ann"});
    Game();

    // RunUntil calls this again and again, so monsters that appear between two calls are removed
    // too, until Ann is Playing.
    const auto clearField = [] {
        for (Character* monster : Service<RoomObjects>().GetAllRoomObj())
            RoomClient::Main().Destroy(*monster->Owner().Get<RoomView>());
        return RaidMember::Local()->State() == OnlineRaidPlayerState::Playing;
    };
    ASSERT_TRUE(RunUntil(clearField, 9));
    Play({"run 1", "client Bo", "foreground"});
    EXPECT_TRUE(ReachesRound(2, 8));
}

TEST_F(RaidCourse, WhoSlipsInAsTheMasterStartsComesAlong)
{
    StartAsCyJoins();

    ASSERT_TRUE(ReachesRound(1));
    EXPECT_EQ(NetworkPlayer::All().size(), 3u);
    As("Cy");
    EXPECT_TRUE(ReachesRound(1, 1));
}

TEST_F(RaidCourse, AMemberWhoseAvatarIsTakenAwayGoesBackToTheStage)
{
    RoomClient::Main().DestroyPlayerObjects(2);
    As("Bo");
    EXPECT_TRUE(RunUntil([] { return SceneMoveManager::Instance()->currentSceneType == SceneType::BattleScene; }, 10));
}

TEST_F(RaidCourse, TheNextMasterMakesTheRaidIfTheRoomsCreatorWasLostBeforeHeDid)
{
    const std::string name = std::string(RaidRoomPrefix) + "Bare";
    // A bare RoomClient makes the room but no raid object, so the master who comes after it has
    // to.
    RoomClient creator;
    creator.Connect();
    RunSeconds(1);
    creator.CreateRoom(name, RaidRoom{.title = "Bare", .level = 1}.Options(4));
    RunSeconds(1);
    Play({"client Cy", "player tests/players/new_raider.json", "go BattleScene"});
    MultiManager::Instance()->JoinRoom(name);
    ASSERT_TRUE(RunUntil(NetworkPlayer::Own, 20));
    As("Ann");
    creator.Disconnect();
    As("Cy");
    EXPECT_TRUE(RunUntil(OnlineRaidBattleManager::Instance, 5));
    As("Ann");
}

TEST_F(RaidCourse, AMemberWhoStaysButNeverAnswersIsNotWaitedForEver)
{
    MultiManager::Instance()->SetReady();
    RunSeconds(1);
    As("Bo");
    // With his raid object inactive Bo stays in the room but reports nothing. The limit of 100 is
    // how long Ann may take to give up waiting.
    Raid().Owner().SetActive(false);
    As("Ann");
    ASSERT_TRUE(RunUntil([] { return SceneMoveManager::Instance()->currentSceneType == SceneType::BattleScene; }, 100));
    Do("run 4");
    EXPECT_NO_THROW(Do("tap PopupSystem/Ok"));
}

} // namespace
