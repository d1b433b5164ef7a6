/*
 * Runs several whole clients against the test services in one process and compares each one's
 * diary of events. A test takes players from SignedIn, Connected or MemberOf, lets them act, and
 * calls Run, which steps the clients and the service in turn. News hands over a diary and empties
 * it, so an expectation holds only what came since the last reading. Members are numbered in the
 * order they enter, and the diaries name them by these numbers.
 */
#include "engine/scene/scene.h"
#include "game/rooms/room_line.h"
#include "game/rooms/room_wire.h"
#include "tests/rooms/room_players.h"
#include "tests/support/test_services.h"
#include "tests/support/wire_client.h"

#include <list>

using namespace game;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

const std::string Town = "Town_1";
const std::string Raid = "OnlineRaid_1";

struct Rooms : testing::Test, TestServices {
    RoomPlayer& SignedIn()
    {
        RoomPlayer& player = players.emplace_back();
        Connect(player.world);
        const auto login = WireClient(services).LogIn(fmt::format("guest-{}", players.size()));
        player.world.Get<Transport>().SetLogin(Secret(login.token), login.userIdx);
        return player;
    }

    RoomPlayer& Connected()
    {
        RoomPlayer& player = SignedIn();
        player.Client().Connect();
        Run();
        return player;
    }

    /// With nothing in anybody's diary.
    RoomPlayer& MemberOf(const std::string& room)
    {
        RoomPlayer& player = Connected();
        player.Client().JoinOrCreateRoom(room, {.maxPlayers = 4});
        Settle();
        return player;
    }

    int Avatar(RoomPlayer& player) { return Made(player.Client().Instantiate("NetworkPlayer", {1, 2})); }
    int RoomObject(RoomPlayer& master, const char* name)
    {
        return Made(master.Client().InstantiateRoomObject(name, {}));
    }

    int Made(Object* object)
    {
        // The object has to outlive a quarter of a second here. The news of its making is thrown
        // away, so tests see only what follows.
        Settle();
        return object->Get<RoomView>()->ViewId();
    }

    // Moves time on by whole frames, rounding up a time that is no multiple of one. The clients
    // step in the order they were added and the service ticks after them, so a test runs in the
    // same order each time.
    void Run(double seconds = 0.25)
    {
        for (Ticks left = ToTicks(seconds); left > 0; left -= FrameTicks) {
            for (RoomPlayer& player : players)
                player.world.Step();
            services.Tick();
        }
    }

    void Settle()
    {
        Run();
        for (RoomPlayer& player : players)
            player.News();
    }

    // A list, so that references to players stay good while others are added or removed.
    std::list<RoomPlayer> players;
};

void Say(RoomPlayer& player, int viewId, const RoomProbe::Call& call, std::string text)
{
    call.Send(player.Copy(viewId), text);
}

TEST_F(Rooms, TwoWhoAskAtOnceEndInOneRoomWithOneCreator)
{
    RoomPlayer &ann = Connected(), &bob = Connected();
    ann.Client().SetNickName("<b>Ann</b>");
    ann.Client().JoinOrCreateRoom(Town, {});
    bob.Client().JoinOrCreateRoom(Town, {});
    EXPECT_THAT(ann.News(), ElementsAre("connected")) << "nothing is raised inside the call";
    Run();

    // Ann asks first and is stepped first, so she creates the room, and Bob finds it there.
    EXPECT_THAT(ann.News(), ElementsAre("created", "joined", "2 entered"));
    EXPECT_THAT(bob.News(), ElementsAre("connected", "joined"));
    EXPECT_TRUE(ann.Client().IsMasterClient());
    EXPECT_EQ(bob.Client().CurrentRoom()->playerCount, 2);
    EXPECT_EQ(bob.Client().Member(1)->nickName, "bAnn/b");
    EXPECT_NE(bob.Client().Member(1)->userId, bob.Client().Member(2)->userId);

    ann.Client().SetNickName("[3위] Ann");
    Run();
    EXPECT_EQ(bob.Client().Member(1)->nickName, "[3위] Ann");
}

TEST_F(Rooms, EachTargetReachesItsReceivers)
{
    RoomPlayer &ann = MemberOf(Town), &bob = MemberOf(Town), &cat = MemberOf(Town);
    const int annsAvatar = Avatar(ann);

    Say(bob, annsAvatar, RoomProbe::toOwner, "owner");
    RoomProbe::toMember.SendTo(3, bob.Copy(annsAvatar), "member");
    Say(bob, annsAvatar, RoomProbe::toOthers, "others");
    Say(bob, annsAvatar, RoomProbe::toAll, "all");
    Say(bob, annsAvatar, RoomProbe::atOnce, "at once");
    // The avatar is Ann's, so this call shows up in no diary, not even Bob's own.
    Say(bob, annsAvatar, RoomProbe::order, "not his to give");
    // Only atOnce runs at the sender inside the call. toAll comes back to Bob during Run, so it
    // stands in his second reading.
    EXPECT_THAT(bob.News(), ElementsAre("at once from 2"));
    Run();

    EXPECT_THAT(ann.News(), ElementsAre("owner from 2", "others from 2", "all from 2", "at once from 2"));
    EXPECT_THAT(bob.News(), ElementsAre("all from 2"));
    EXPECT_THAT(cat.News(), ElementsAre("member from 2", "others from 2", "all from 2", "at once from 2"));
}

TEST_F(Rooms, OnlyArgumentsOfTheRightKindReachTheFunction)
{
    RoomPlayer &ann = MemberOf(Town), &bob = MemberOf(Town);
    const int avatar = Avatar(ann);
    const std::vector honest{ToMessagePack(3), ToMessagePack(0.5f), ToMessagePack(Vec2{7, 8}),
                             ToMessagePack(std::vector{1, 2})};
    // Each lie replaces the argument at its index. 2 to the power of 40 packs well but is beyond
    // 32 bits, 2.5 is no whole number, and 1e300 is beyond the greatest float, about 3.4e38.
    const std::pair<size_t, std::string> lies[] = {
        {0, ToMessagePack(std::string("3"))},
        {0, ToMessagePack(int64_t{1} << 40)},
        {0, ToMessagePack(2.5)},
        {0, "\xc0"},
        {0, ""},
        {1, ToMessagePack(NAN)},
        {1, ToMessagePack(1e300)},
        {2, ToMessagePack(Vec2{INFINITY, 0})},
        {3, "\xdd\xff\xff\xff\xff"},
    };
    RoomView& view = ann.Copy(avatar).View();
    for (const auto& [index, lie] : lies) {
        std::vector arguments = honest;
        arguments[index] = lie;
        // Sending by name with arguments already packed goes round the types that RoomProbe::hit
        // would enforce.
        view.Send("Hit", To::Others, 0, arguments);
    }
    view.Send("Hit", To::Others, 0, {honest[0]});
    view.Send("Unknown", To::Others, 0, honest);
    view.Send("Hit", To::Others, 0, honest);
    RoomProbe::hit.Send(ann.Copy(avatar), -1, -0.0f, std::nullopt, {});
    Run();

    // Of thirteen calls only the last two arrive: nine carry a lie, one lacks three arguments and
    // one has an unknown name. The pattern takes the negative zero with or without its sign.
    EXPECT_THAT(bob.News(), ElementsAre("hit 3 0.5 7 2", testing::MatchesRegex("hit -1 -?0 0 0")));
}

TEST_F(Rooms, ALateJoinerGetsTheObjectsAndThenTheNewestBufferedCalls)
{
    RoomPlayer &ann = MemberOf(Town), &bob = MemberOf(Town);
    const int manager = RoomObject(ann, "RoomObjects/TownBattleManager");
    const int avatar = Avatar(bob);
    Say(ann, manager, RoomProbe::order, "as master");
    // Same sender, same view, same function: the second call replaces the first in the buffer, so
    // Cat will hear only "new".
    Say(bob, avatar, RoomProbe::order, "old");
    Say(bob, avatar, RoomProbe::order, "new");
    bob.Copy(avatar).Owner().position = {5, 6};
    Run();
    EXPECT_EQ(ann.Copy(avatar).View().receivedPosition, Vec2(5, 6));

    // The order stands, though its sender is no longer the master, and what she says now does not replace it.
    bob.Client().SetMasterClient(2);
    Run();
    Say(ann, manager, RoomProbe::order, "as member");
    RoomPlayer& cat = Connected();
    cat.Client().JoinRoom(Town);
    Run();

    EXPECT_THAT(cat.News(), ElementsAre("connected", "joined", "made TownBattleManager", "made NetworkPlayer",
                                        "as master from 1", "new from 2"));
    // The avatar was made at 1, 2, yet a newcomer finds it where it was last moved.
    EXPECT_EQ(cat.Copy(avatar).Owner().position, Vec2(5, 6));
}

TEST_F(Rooms, WhenTheMasterIsKilledItsAvatarGoesAndTheRoomsObjectsPassOn)
{
    RoomPlayer &ann = MemberOf(Town), &bob = MemberOf(Town), &cat = MemberOf(Town);
    const int boss = RoomObject(ann, "TownBoss");
    Avatar(ann);
    // Destroying the player ends its client without a leave. The name ann refers to nothing from
    // here on.
    players.pop_front();
    Run();
    // The avatar belonged to member 1 and goes; the boss belongs to the room, so it stays, and Bob
    // takes it over with the role.
    EXPECT_THAT(cat.News(), ElementsAre("gone NetworkPlayer", "1 left", "2 is master"));

    bob.Copy(boss).Owner().position = {3, 4};
    Run();
    EXPECT_EQ(cat.Copy(boss).View().receivedPosition, Vec2(3, 4));
    cat.Client().Destroy(cat.Copy(boss).View());
    // Cat is not the master, so her client keeps the object; it goes only when Bob asks.
    EXPECT_TRUE(cat.Client().FindView(boss));
    bob.Client().Destroy(bob.Copy(boss).View());
    Run();
    EXPECT_THAT(cat.News(), ElementsAre("gone TownBoss"));
}

TEST_F(Rooms, WhatAMasterDoesAfterLosingItsRoleUnawaresIsUndone)
{
    RoomPlayer &ann = MemberOf(Town), &bob = MemberOf(Town);
    const int manager = RoomObject(ann, "TownBattleManager");
    bob.Client().SetMasterClient(2);
    // The flush gets Bob's request to the service ahead of Ann's. She has had no frame to learn of
    // it and still takes herself for the master.
    bob.Client().Flush();
    ann.Client().InstantiateRoomObject("TownBoss", {});
    ann.Client().Destroy(ann.Copy(manager).View());
    Run();

    // Ann's client acts before it is answered, so both deeds come first in her diary. When the
    // change of master arrives, the boss she made goes and the manager she destroyed is made
    // again, no longer as hers. Bob hears of neither.
    EXPECT_THAT(ann.News(), ElementsAre("made my TownBoss", "gone my TownBattleManager", "2 is master", "gone TownBoss",
                                        "made TownBattleManager"));
    EXPECT_THAT(bob.News(), ElementsAre("2 is master"));
}

TEST_F(Rooms, LeavingLeadsToTheMasterServerUnlessTheAvatarDisconnects)
{
    RoomPlayer &ann = MemberOf(Town), &bob = MemberOf(Town);
    RoomObject(ann, "TownBattleManager");
    Avatar(ann);
    // The callback runs in the midst of leaving, and its disconnect wins over the return to the
    // master server: Bob's diary ends in "ByClient" where Ann's ends in "connected".
    bob.Copy(Avatar(bob)).whenGone = [&] { bob.Client().Disconnect(); };

    bob.Client().LeaveRoom();
    Run();
    EXPECT_THAT(bob.News(), ElementsAre("gone my NetworkPlayer", "gone NetworkPlayer", "gone TownBattleManager", "left",
                                        "ByClient"));
    ann.News();
    ann.Client().LeaveRoom();
    Run();
    EXPECT_THAT(ann.News(), ElementsAre("gone my NetworkPlayer", "gone my TownBattleManager", "left", "connected"));
}

TEST_F(Rooms, AMemberWhoIsPutOutHearsWhatCameBeforeAndStaysConnected)
{
    RoomPlayer &ann = MemberOf(Raid), &bob = MemberOf(Raid);
    const int manager = RoomObject(ann, "OnlineRaidBattleManager");
    Avatar(bob);
    Say(ann, manager, RoomProbe::toOthers, "out you go");
    ann.Client().CloseConnection(2);
    // Closing the connection already takes Bob's avatar along, so Ann's diary must show it gone
    // once, not twice.
    ann.Client().DestroyPlayerObjects(2);
    Run();

    EXPECT_THAT(bob.News(), ElementsAre("out you go from 1", "gone my NetworkPlayer", "gone OnlineRaidBattleManager",
                                        "left", "connected"));
    EXPECT_THAT(ann.News(), ElementsAre("gone NetworkPlayer", "2 left"));
}

TEST_F(Rooms, APausedMemberHearsAllWhenItIsBack)
{
    RoomPlayer &ann = MemberOf(Town), &bob = MemberOf(Town);
    const int avatar = Avatar(ann);
    bob.world.SetPaused(true);
    Say(ann, avatar, RoomProbe::toOthers, "meanwhile");
    ann.Copy(avatar).Owner().position = {9, 9};
    // A pause of 290 seconds is survived and one of 301 is not. Each pause is counted afresh, as
    // Bob is back for only a quarter of a second between them.
    Run(290);
    EXPECT_TRUE(ann.Client().Member(2)->isBackground);
    EXPECT_THAT(bob.News(), IsEmpty());

    bob.world.SetPaused(false);
    Run();
    EXPECT_THAT(bob.News(), ElementsAre("meanwhile from 1"));
    EXPECT_EQ(bob.Copy(avatar).View().receivedPosition, Vec2(9, 9));

    bob.world.SetPaused(true);
    Run(301);
    EXPECT_THAT(ann.News(), ElementsAre("2 left"));
}

TEST_F(Rooms, APausedMasterHandsOverAndIsDroppedAfterFiveSeconds)
{
    RoomPlayer &ann = MemberOf(Raid), &bob = MemberOf(Raid), &cat = MemberOf(Raid);
    // Bob is paused first, so the role passes over him to member 3. He stays in the room, while
    // Ann, who was master when she paused, is dropped between 4.5 and 5.5 seconds.
    bob.world.SetPaused(true);
    ann.world.SetPaused(true);
    Run(4.5);
    EXPECT_THAT(cat.News(), ElementsAre("3 is master"));
    Run(1);
    EXPECT_THAT(cat.News(), ElementsAre("1 left"));

    ann.world.SetPaused(false);
    Run();
    EXPECT_THAT(ann.News(), ElementsAre("3 is master", "left", "ServerTimeout"));
}

TEST_F(Rooms, TheBacklogOfAPausedMemberIsBounded)
{
    RoomPlayer &ann = MemberOf(Raid), &bob = MemberOf(Raid);
    const int avatar = Avatar(ann);
    bob.world.SetPaused(true);
    // 25 calls of 1,000 characters for 200 seconds make 5,000,000 characters. The paused member of
    // a town above outlasts 290 seconds, so here the size of the backlog is what counts.
    for (int second = 0; second < 200; ++second) {
        for (int call = 0; call < 25; ++call)
            Say(ann, avatar, RoomProbe::toOthers, std::string(1000, 'x'));
        Run(1);
    }
    EXPECT_THAT(ann.News(), ElementsAre("2 left"));

    bob.world.SetPaused(false);
    Run();
    EXPECT_THAT(bob.News(), ElementsAre("gone NetworkPlayer", "left", "ClientTimeout"));
}

TEST_F(Rooms, ALongLoadingOfASceneCostsNeitherTheRoomNorItsObjects)
{
    RoomPlayer& ann = MemberOf(Raid);
    const int avatar = Avatar(ann);
    ann.world.Get<Assets>().AddFile("Empty.json", "{}");
    ann.world.Get<Scene>().Load("Empty");
    // One step of 15 seconds stands for a frame held up by loading, with a single tick of the
    // service after it. The 30 seconds that follow would bring a late drop to light.
    ann.world.Step(ToTicks(15));
    services.Tick();
    Run(30);

    EXPECT_THAT(ann.News(), IsEmpty());
    EXPECT_TRUE(ann.Client().FindView(avatar));
}

TEST_F(Rooms, AClientThatSendsAndFlushesInEveryFrameIsNeverDropped)
{
    RoomPlayer &ann = MemberOf(Raid), &bob = MemberOf(Raid);
    const int monster = RoomObject(ann, "RaidMonster1");
    // Frame 100 sends 2,000 hits and the other 1,499 send 5 each: 9,495 in all, each flushed on
    // its own.
    constexpr size_t Frames = 1500, HitsPerFrame = 5, HitsOfBlast = 2000;
    for (size_t frame = 0; frame < Frames; ++frame) {
        for (size_t hit = 0; hit < (frame == 100 ? HitsOfBlast : HitsPerFrame); ++hit) {
            RoomProbe::hit.Send(bob.Copy(monster), 1, 1.5f, Vec2{1, 1}, {});
            bob.Client().Flush();
        }
        Run(ToSeconds(FrameTicks));
    }
    Run();

    // The exact count shows that no hit is lost or doubled and that nothing else, such as Bob
    // leaving, is in the diary.
    EXPECT_EQ(ann.News().size(), (Frames - 1) * HitsPerFrame + HitsOfBlast);
    EXPECT_GT(ann.Client().Traffic().receivedBytes, 100 * ann.Client().Traffic().sentBytes);
}

TEST_F(Rooms, TheLobbyListsAllRoomsAndThenTheirChanges)
{
    MemberOf(Town);
    RoomPlayer &ann = MemberOf(Raid), &bob = Connected();
    std::vector<std::string> lists;
    bob.Client().onRoomListUpdate.Listen(bob.Client(), [&](const std::vector<RoomInfo>& rooms) {
        lists.emplace_back();
        for (const RoomInfo& room : rooms)
            lists.back() += fmt::format("{}={}/{} ", room.name, room.playerCount, room.maxPlayers);
    });
    bob.Client().JoinLobby();
    // Closed but still visible: the room stays in the list, yet Bob cannot join it.
    ann.Client().SetRoomAccess(false, true, 4);
    Run();
    EXPECT_FALSE(ann.Client().CurrentRoom()->isOpen);
    // The first list holds all rooms, the second only the one that changed. The town shows 30
    // places although its creator asked for 4.
    EXPECT_THAT(lists, ElementsAre("OnlineRaid_1=1/4 Town_1=1/30 ", "OnlineRaid_1=1/4 "));

    bob.Client().JoinRoom(Raid);
    Run();
    EXPECT_THAT(bob.News(), ElementsAre("connected", "lobby", "join failed"));
    EXPECT_EQ(bob.Client().State(), ClientState::OnMasterServer);
}

TEST_F(Rooms, TheOfflineRoomLoopsBackAndRefusesRaids)
{
    // Neither connected to the services nor signed in, so what follows cannot lean on them.
    RoomPlayer& ann = players.emplace_back();
    ann.Client().GoOffline();
    Run();
    ann.Client().CreateRoom(Raid, {.maxPlayers = 1});
    Run();
    ann.Client().JoinOrCreateRoom("SingleMode", {.maxPlayers = 30});
    Run();
    EXPECT_THAT(ann.News(), ElementsAre("connected", "join failed", "created", "joined"));

    const int boss = RoomObject(ann, "TownBoss");
    ann.world.SetPaused(true);
    Run(20);
    ann.world.SetPaused(false);
    Say(ann, boss, RoomProbe::toOthers, "nobody");
    Say(ann, boss, RoomProbe::toAll, "all");
    // Even offline, a call to all is delivered in a later frame and not inside the call; the one
    // to others has no receiver and vanishes.
    EXPECT_THAT(ann.News(), IsEmpty());
    Run();
    ann.Client().Disconnect();
    EXPECT_FALSE(ann.Client().IsOffline());
    Run();
    EXPECT_THAT(ann.News(), ElementsAre("all from 1", "gone my TownBoss", "left", "ByClient"));
}

TEST_F(Rooms, OnlyPlayersOfOneApplicationMeetAndOneThatNamesNoneIsOfThisGame)
{
    // Each player stays in the town, so the counts grow within an application: the first and third
    // players meet, and so do the second and fourth, which gives 1, 1, 2, 2.
    std::vector<int> company;
    for (const char* id : {"", "another game", "6f1c2a9e-4b37-4d58-9a10-3e7c5b82d641", "another game"}) {
        RoomPlayer& player = SignedIn();
        player.world.Get<RoomApplication>().id = id;
        player.Client().Connect();
        Run();
        player.Client().JoinOrCreateRoom(Town, {});
        Run();
        company.push_back(std::ssize(player.Client().Members()));
    }
    EXPECT_THAT(company, ElementsAre(1, 1, 2, 2));
}

TEST_F(Rooms, TheCauseOfAnEndIsTold)
{
    struct Mute : backend::SocketSession {
        void Receive(std::string_view) override {}
    };
    const auto causeWith = [&](backend::SocketDoor::Opener opener) {
        // Puts another session behind the path for players who connect from now on. The forged
        // login needs the room service's own answer, so that case has to come first.
        services.RouteSignedIn(std::string(RoomServicePath), {1000, 100, 100}, opener);
        RoomPlayer& player = Connected();
        // Eleven seconds outlast the client's patience with a service that gives no answer.
        Run(11);
        return player.News().back();
    };

    RoomPlayer& stranger = SignedIn();
    stranger.world.Get<Transport>().SetLogin(Secret("forged"), "1");
    stranger.Client().Connect();
    Run();
    EXPECT_THAT(stranger.News(), ElementsAre("Other"));

    EXPECT_EQ(causeWith([](auto, auto) { return std::make_unique<Mute>(); }), "ClientTimeout");
    EXPECT_EQ(causeWith([](auto, backend::Peer peer) {
                  peer.send(PackNotice(room_notice::Welcome{}));
                  peer.close();
                  return std::make_unique<Mute>();
              }),
              "Exception");
}

} // namespace
