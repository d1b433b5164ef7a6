/*
 * Runs the room service behind real sockets and checks what its members hear. The first test uses
 * whole Worlds, which are stepped while it waits; the second speaks the wire format over bare
 * sockets, whose callbacks run on network threads. In both, the temporary folder and the services
 * are declared before what uses them, so they are destroyed after it.
 */
#include "backend/front.h"
#include "engine/app/scope_guard.h"
#include "engine/app/temporary_folder.h"
#include "game/rooms/room_rules.h"
#include "tests/rooms/room_players.h"
#include "tests/support/bare_socket.h"
#include "tests/support/wire_client.h"

#include <atomic>
#include <thread>

using namespace game;
using namespace game::room_request;

namespace {

TEST(RoomSockets, TwoClientsMeetAndHearWhenTheServiceStops)
{
    const TemporaryFolder folder;
    backend::Services services({.dataFolder = folder.path});
    std::optional<backend::Front> front(std::in_place, services);
    RoomPlayer ann, bob;
    // Both Worlds step in each round, as either may have to act before the line comes. The diary
    // is not emptied, so a line that is already there returns true at once. 1000 rounds of 16 ms
    // mean giving up after 16 seconds or more.
    const auto runUntil = [&](RoomPlayer& player, const std::string& line) {
        for (int frame = 0; frame < 1000 && std::ranges::count(player.diary, line) == 0; ++frame) {
            std::this_thread::sleep_for(std::chrono::milliseconds(16));
            ann.world.Step();
            bob.world.Step();
        }
        return std::ranges::count(player.diary, line) > 0;
    };

    // ann has joined before bob connects, which makes her actor 1, as in "hello from 1" below.
    for (const auto& [player, name] : {std::pair(&ann, "ann"), {&bob, "bob"}}) {
        player->world.platform.network = MakeRealNetwork();
        player->world.platform.serviceAddress = front->Address();
        player->world.Get<Transport>().SetLogin(Secret(WireClient(services).LogIn(name).token), name);
        player->Client().Connect();
        ASSERT_TRUE(runUntil(*player, "connected"));
        player->Client().JoinOrCreateRoom("Town_1", {});
        ASSERT_TRUE(runUntil(*player, "joined"));
    }
    RoomProbe::toOthers.Send(*ann.Client().Instantiate("NetworkPlayer", {})->Get<RoomProbe>(), "hello");
    EXPECT_TRUE(runUntil(bob, "hello from 1"));

    front.reset();
    EXPECT_TRUE(runUntil(bob, "Exception"));
}

TEST(RoomSockets, AMemberWhoDoesNotReadIsDroppedEarlyAndTheOthersMissNothing)
{
    // The service's time passes with what is sent, so the test is as fast as the machine.
    std::atomic<int> batches = 0;
    const TemporaryFolder folder;
    backend::Services services({.dataFolder = folder.path, .clock = [&] {
                                    return Platform().utcAtStart + std::chrono::milliseconds(500 * batches);
                                }});
    const backend::Front front(services);
    const std::string address = front.Address() + std::string(RoomServicePath);
    const auto enter = [&](BareSocket& socket, std::string user) {
        socket.Send(WireClient(services).LogIn(user).token);
        socket.Send(PackRequest(Hello{}) + PackRequest(Enter{"OnlineRaid_1", true, true, {.maxPlayers = 4}}));
    };

    // Filled and waited for under the talker's mutex. `members` is atomic because the loop below
    // also reads it outside that lock.
    std::vector<int> echoes;
    std::atomic<int> members = 0;
    const auto network = MakeRealNetwork();
    BareSocket talker(*network, address, [&](const std::string& batch) {
        const std::vector<RoomNotice> notices = UnpackNotices(batch).value();
        for (const RoomNotice& notice : notices)
            std::visit(Overloaded{[&](const room_notice::Joined&) { ++members; },
                                  [&](const room_notice::MemberEntered&) { ++members; },
                                  [&](const room_notice::MemberLeft&) { --members; },
                                  [&](const room_notice::Called& call) { echoes.push_back(std::stoi(call.name)); },
                                  [](const auto&) {}},
                       notice);
    });
    enter(talker, "talker");
    ASSERT_TRUE(talker.WaitUntil([&] { return members == 1; }));

    std::atomic<bool> isDeaf = true;
    // The deaf callback blocks its network's thread, so it gets a network of its own; on a shared
    // one the talker would hear nothing either.
    const auto stuckNetwork = MakeRealNetwork();
    BareSocket deaf(*stuckNetwork, address, [&](const std::string& batch) {
        // Small notices pass, but a batch with one of the calls below holds at least its 1000
        // characters of argument, and blocks.
        if (batch.size() > 1000)
            isDeaf.wait(true);
    });
    // Declared after `deaf`, so it runs first, even when an ASSERT returns early. The blocked
    // callback holds the mutex that ~BareSocket() locks, and unless it is woken the destructor
    // would wait forever.
    const ScopeGuard wake([&] { isDeaf = false, isDeaf.notify_all(); });
    enter(deaf, "deaf");
    deaf.Send(PackRequest(Describe{"deaf", true}));
    ASSERT_TRUE(talker.WaitUntil([&] { return members == 2; }));

    // Most of what fits is in the system's own buffers. The limit of other sockets alone is 8 MB.
    constexpr int CallsPerBatch = 15, MostBatches = 500;
    talker.Send(PackRequest(Create{ViewIdsPerMember, false, "NetworkPlayer"}));
    for (size_t sent = 0; members == 2 && batches < MostBatches; ++batches) {
        std::string batch;
        for (int call = 0; call < CallsPerBatch; ++call)
            batch += PackRequest(
                room_request::Call{ViewIdsPerMember, std::to_string(sent++), To::All, 0, {std::string(1000, 'x')}});
        talker.Send(batch);
        // To::All comes back to the talker as well. Waiting for 15 echoes, then 30 and so on,
        // keeps the talker level with what it sends, while the deaf member's backlog grows.
        ASSERT_TRUE(talker.WaitUntil([&] { return echoes.size() == sent; }));
    }
    EXPECT_EQ(members, 1);
    EXPECT_TRUE(std::ranges::is_sorted(echoes));
}

} // namespace
