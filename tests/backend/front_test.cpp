/*
 * Runs the HTTP and WebSocket front on a real local port and checks the limits it sets on what
 * clients can make it hold: bodies, unsent data, messages and idle connections. The test's world
 * plays the client and is stepped by the wall clock, since real sockets do not follow a simulated
 * one. Handlers and sessions are registered on `services`, which the front passes requests to.
 */
#include "backend/front.h"
#include "engine/net/address.h"
#include "engine/net/http.h"
#include "engine/net/web_socket.h"
#include "game/rooms/room_wire.h"
#include "tests/support/await.h"
#include "tests/support/test_services.h"
#include "tests/support/wire_client.h"

#include <arpa/inet.h>
#include <sys/resource.h>
#include <sys/socket.h>

using namespace engine;

namespace {

struct FrontTest : OnlineTest {
    // `front` is already built when this body runs, so its address is known.
    FrontTest()
    {
        world.platform.network = MakeRealNetwork();
        world.platform.serviceAddress = front.Address();
    }

    backend::Front front{services};
};

TEST_F(FrontTest, OnlyWhoIsSignedInCanMakeItKeepALongBody)
{
    const std::string token = WireClient(services).LogIn().token;
    // Returns how much of the body reached the services, which may be less than was sent. The
    // answer is 404 either way, as nothing is registered under the path yet.
    const auto sizeThatArrives = [&](const std::string& shownToken, size_t size) {
        const HttpRequest post{
            "POST", front.Address() + "/any", {{"Authorization", shownToken}}, std::string(size, 'x')};
        EXPECT_EQ(Await(world, Fetch(post), Pace::WallClock).status, 404);
        return requests.back().body.size();
    };
    EXPECT_EQ(sizeThatArrives(token, 2'000'000), 2'000'000);
    EXPECT_EQ(sizeThatArrives("wrong", 10'000), 10'000);
    EXPECT_LT(sizeThatArrives("wrong", 2'000'000), 20'000);

    // -1 tells a handler that never ran from one that got an empty body.
    std::atomic<int> kept = -1;
    services.RouteSockets("/any", [&](const backend::Request& request, auto) {
        kept = std::ssize(request.body);
        return nullptr;
    });
    const Pairs headers{{"Authorization", token}, {"Connection", "Upgrade"}, {"Upgrade", "websocket"}};
    // This token may send a long body, as shown above, but an upgrade request must arrive without
    // one.
    Await(world, Fetch({"GET", front.Address() + "/any", headers, std::string(2'000'000, 'x')}), Pace::WallClock);
    EXPECT_EQ(kept, 0) << "for as long as the socket is open";
}

TEST_F(FrontTest, ASecondServerOnItsPortLeavesTheDatabaseAlone)
{
    const TemporaryFolder home;
    // The server program is expected in the same folder as the running test.
    const auto program = std::filesystem::read_symlink("/proc/self/exe").replace_filename("gateward");
    const std::string command = fmt::format("XDG_DATA_HOME='{}' '{}' --serve {}", home.path.string(), program.string(),
                                            Address::Parse(front.Address())->port);
    // The port is taken by `front`, so the program must give up, and before it creates its data
    // folder. If it did start to serve, this call would not return.
    EXPECT_EQ(WEXITSTATUS(std::system(command.c_str())), EXIT_FAILURE);
    EXPECT_FALSE(std::filesystem::exists(home.path / "gateward/services"));
}

TEST_F(FrontTest, WhatWaitsForOneClientIsLimited)
{
    constexpr size_t PieceBytes = 64 << 10;
    // Rounded down, so this many pieces fit within the limit and one more exceeds it.
    constexpr int MostPieces = backend::MostUnsentBytes / PieceBytes;
    struct Fountain : backend::SocketSession {
        explicit Fountain(backend::Peer peer) : peer(std::move(peer)) {}
        void Receive(std::string_view count) override
        {
            // All pieces are sent within one call, so they pile up faster than the client reads
            // them.
            for (int piece = 0; piece < std::stoi(std::string(count)); ++piece)
                peer.send(std::string(PieceBytes, 'x'));
        }
        backend::Peer peer;
    };
    services.RouteSockets("/fountain", [](auto&, backend::Peer peer) { return std::make_unique<Fountain>(peer); });

    int heard = 0;
    bool isClosed = false;
    WebSocket thirsty(front.Address() + "/fountain", {[] {}, [&](auto) { ++heard; }, [&](auto) { isClosed = true; }});
    thirsty.Send(std::to_string(MostPieces));
    // Waiting for either outcome makes an early close fail at the check below instead of running
    // out the wait. Once all pieces are heard, the next request starts with nothing left over from
    // this one.
    StepUntil(world, [&] { return heard == MostPieces || isClosed; }, Pace::WallClock);
    EXPECT_FALSE(isClosed);
    thirsty.Send(std::to_string(MostPieces + 1));
    StepUntil(world, [&] { return isClosed; }, Pace::WallClock);
}

TEST_F(FrontTest, AnEndlessMessageIsNotKept)
{
    struct Parrot : backend::SocketSession {
        explicit Parrot(backend::Peer peer) : peer(std::move(peer)) {}
        // Answers with the size alone, so the reply stays short and only the incoming message
        // tests the limit.
        void Receive(std::string_view message) override { peer.send(std::to_string(message.size())); }
        backend::Peer peer;
    };
    services.RouteSockets("/parrot", [](auto&, backend::Peer peer) { return std::make_unique<Parrot>(peer); });
    for (const bool isTooLong : {false, true}) {
        std::string heard;
        WebSocket socket(front.Address() + "/parrot",
                         {[] {}, [&](auto message) { heard = message; }, [&](auto) { heard = "closed"; }});
        // The bool adds one byte in the second round: exactly the limit is answered, one more
        // closes the socket.
        socket.Send(std::string(game::MostRoomBatchBytes + isTooLong, 'x'));
        StepUntil(world, [&] { return !heard.empty(); }, Pace::WallClock);
        EXPECT_EQ(heard, isTooLong ? "closed" : std::to_string(game::MostRoomBatchBytes));
    }
}

TEST_F(FrontTest, IdleConnectionsCannotUseUpItsFiles)
{
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    // The soft limit on open files must have been raised to the hard one by now.
    EXPECT_EQ(files.rlim_cur, files.rlim_max);

    const int idle = socket(AF_INET, SOCK_STREAM, 0);
    const ScopeGuard close([&] { ::close(idle); });
    const sockaddr_in address{.sin_family = AF_INET,
                              .sin_port = htons(Address::Parse(front.Address())->port),
                              .sin_addr = {htonl(INADDR_LOOPBACK)}};
    ASSERT_EQ(connect(idle, reinterpret_cast<const sockaddr*>(&address), sizeof address), 0);
    // recv returns 0 when the server hangs up and -1 when this time runs out, so the server has 20
    // seconds to drop a connection that never sends a byte.
    constexpr timeval Patience{.tv_sec = 20};
    setsockopt(idle, SOL_SOCKET, SO_RCVTIMEO, &Patience, sizeof Patience);
    char byte = 0;
    EXPECT_EQ(recv(idle, &byte, 1, 0), 0);
}

} // namespace
