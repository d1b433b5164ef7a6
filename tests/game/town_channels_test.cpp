/*
 * Drives Ann's client through the town's channels while they fill up, the connection breaks or the
 * service refuses it. Crowd takes up places with bare sockets that log in and enter but never
 * react, and Play steps her client until an expected text shows. The strangers are kept for a
 * limited time, so a test has to reach its refusal soon after crowding.
 */
#include "game/core/system_util.h"
#include "game/rooms/room_client.h"
#include "game/rooms/room_visit.h"
#include "game/rooms/room_wire.h"
#include "game/startup/boot.h"
#include "tests/support/driven.h"
#include "tests/support/wire_client.h"

using namespace game;

namespace {

/// Ann is in the first channel.
struct TownChannels : DrivenTest {
    TownChannels() : DrivenTest(game::Boot) { Play({"client Ann", "go TownScene"}); }

    /// They only take up places, for the twenty seconds that the service keeps a silent member.
    void Crowd(const std::string& room, int count)
    {
        for (; count > 0; --count) {
            WireClient stranger(services);
            // The crowd grows by one a round and is never emptied, so names stay distinct across
            // calls: after three strangers the next call begins with stranger-3.
            stranger.LogIn(fmt::format("stranger-{}", crowd.size()));
            // Kept in the member so that the socket outlives the loop; its empty handlers leave
            // whatever arrives unanswered.
            auto& socket = *crowd.emplace_back(platform.network->Connect(
                platform.serviceAddress + std::string(RoomServicePath), {[] {}, [](auto) {}, [](auto) {}}));
            socket.Send(stranger.token);
            socket.Send(PackRequest(room_request::Hello{platform.facts.version}) +
                        PackRequest(room_request::Enter{room, true, true}));
        }
    }

    void OpenChannelList() { Play({"tap MenuBtn", "run 0.5", "tap Setting", "run 0.5", "tap ChannelTab", "run 0.5"}); }

    std::vector<std::unique_ptr<Network::Socket>> crowd;
};

TEST_F(TownChannels, AFullChannelIsRefusedByTheListOrElseLeadsBack)
{
    Crowd("Town_2", TownChannelPlayerCount);
    OpenChannelList();
    Play({"until [30/30] 1", "tap Channel2", R"(until "That channel is full." 1)"});
    EXPECT_THAT(Do("read Channel1"), testing::EndsWith("on"));

    // This one fills up after the list was fetched.
    Crowd("Town_3", TownChannelPlayerCount);
    // The list still shows places in Town_3, so the tap goes through, the refusal comes on
    // entering, and Ann has to end up in Town_1 again.
    Play({"tap Channel3", R"(until "you cannot change to it" 2)", "run 4"});
    EXPECT_EQ(RoomClient::Main().CurrentRoom()->name, "Town_1");
    EXPECT_THAT(Do("read Channel1"), testing::EndsWith("on"));
}

TEST_F(TownChannels, WhoLosesTheRaceForTheLastPlaceGoesToAnotherChannelAtOnce)
{
    // Ann holds the remaining place, so the channel is exactly full until her connection is cut.
    Crowd("Town_1", TownChannelPlayerCount - 1);
    Play({"lag 0.3", "cut /rooms", "run 0.2"});
    ASSERT_TRUE(RunUntil([] { return RoomClient::Main().State() == ClientState::OnMasterServer; }, 3));
    ASSERT_TRUE(RunUntil([] { return RoomClient::Main().State() == ClientState::Connecting; }, 3));
    // Taken while she is already connecting, which the lag of 0.3 draws out long enough to step in
    // between.
    Crowd("Town_1", 1);
    Play({R"(until "you cannot enter it" 3)", R"(until "Gangnam HQ - Ch. 2" 2)", "fighters Avatar:Ann"});
}

TEST_F(TownChannels, TheThirdBreakWithoutARoomInBetweenLeadsToTheOfflineRoom)
{
    Play({"lag 0.1", "cut /rooms"});
    // One cut came before the loop and two come inside it, three in all, none with a room reached
    // in between.
    for (int breaks = 1; breaks < 3; ++breaks) {
        ASSERT_TRUE(RunUntil([] { return RoomClient::Main().State() == ClientState::OnMasterServer; }, 4));
        ASSERT_FALSE(RoomClient::Main().IsOffline());
        Play({"cut /rooms", "run 0.3"});
    }
    Play({R"(until "Solo channel" 1)", "fighters Avatar:Ann"});
}

TEST_F(TownChannels, ARefusedConnectionAsksTheGameServerOnceWhetherThePlayerIsShutOut)
{
    // Shared with the watcher by value, so the counter lives as long as the function that adds to
    // it.
    const auto questions = std::make_shared<int>(0);
    services.Watch([questions](const backend::Request& request) { *questions += request.Path().ends_with(".php"); });
    Play({"fail /rooms -1", "cut /rooms", "run 9"});
    EXPECT_EQ(*questions, 1);
    Play({"mend", "run 6", "fighters Avatar:Ann"});

    // Signs in with this device's own UUID from a second client, which makes Ann's session the
    // older one.
    WireClient(services).LogIn(SystemUtil::GetUUID().Reveal());
    Play({"cut /rooms", R"(until "You have signed in on another device." 1)", "run 6"});
    EXPECT_THAT(Do("tree"), testing::Not(testing::HasSubstr("available again in a moment")));
    Play({"run 5", R"(until "You have signed in on another device." 0)"});
}

} // namespace
