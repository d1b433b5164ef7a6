/*
 * Measures how long calls between players take through the room services over real sockets, and
 * how much processor time the services need for it. FullTown starts a Server, lets a Member join
 * for every place in the town's channels, and then sends for all of them on one timetable. Each
 * call carries its time of sending, from which the receiving Member works out the delay. The same
 * crowd can talk to a bare echo instead, which shows what the sockets alone cost.
 */
#include "backend/front.h"
#include "engine/app/temporary_folder.h"
#include "game/rooms/room_rules.h"
#include "game/rooms/town_channels.h"
#include "tests/support/bare_socket.h"
#include "tests/support/wire_client.h"

#include <benchmark/benchmark.h>

#include <pthread.h>

#include <list>
#include <random>
#include <thread>

using namespace game;
using namespace game::room_request;
using Steady = std::chrono::steady_clock;

namespace {

constexpr int Crowd = TownChannelCount * TownChannelPlayerCount;
constexpr int CrowdThreads = 3;
constexpr int RunSeconds = 10;
// Whole microseconds: at 20 batches a second, 50,000.
constexpr std::chrono::microseconds SendingPeriod(1'000'000 / RoomBatchesPerSecond);

// Every member sends ten positions and five calls a second.
constexpr int SendingsPerPosition = 2;
constexpr int SendingsPerCall = 4;

const std::string EchoPath = "/echo";

struct Echo : backend::SocketSession {
    explicit Echo(backend::Peer peer) : peer(std::move(peer)) {}
    void Receive(std::string_view message) override { peer.send(std::string(message)); }

    backend::Peer peer;
};

/// The services on their port. All their work is done by the front's one thread.
struct Server {
    // Sends one message through the echo before anything else. The route's handler notes the clock
    // of the thread it runs on, and the awaited answer proves that this has happened, so
    // BusySeconds has a clock to read.
    Server()
    {
        services.RouteSockets(EchoPath, [this](const backend::Request&, backend::Peer peer) {
            pthread_getcpuclockid(pthread_self(), &threadClock);
            return std::make_unique<Echo>(std::move(peer));
        });
        bool hasEchoed = false;
        BareSocket first(*networks[0], front.Address() + EchoPath, [&](const std::string&) { hasEchoed = true; });
        first.Send("?");
        if (!first.WaitUntil([&] { return hasEchoed; }))
            throw std::runtime_error("the services do not answer");
    }

    // Processor time used so far by the services' thread, readable from any other thread. Only the
    // difference of two readings means something: 2.5 seconds more over a run of 10 is a quarter
    // of a core.
    double BusySeconds() const
    {
        timespec time;
        clock_gettime(threadClock, &time);
        return time.tv_sec + time.tv_nsec / 1e9;
    }

    // The order of these members matters: the services need the folder's path and the front needs
    // the services, and they are destroyed the other way round.
    TemporaryFolder folder;
    backend::Services services{{.dataFolder = folder.path}};
    backend::Front front{services};
    std::array<std::shared_ptr<Network>, CrowdThreads> networks{MakeRealNetwork(), MakeRealNetwork(),
                                                                MakeRealNetwork()};
    clockid_t threadClock{};
};

/// One of the crowd. Its calls carry the time at which it handed them to its socket.
class Member {
public:
    Member(Server& server, int index, bool isEcho)
        : socket(*server.networks[index % CrowdThreads],
                 server.front.Address() + (isEcho ? EchoPath : std::string(RoomServicePath)),
                 [this, isEcho](const std::string& batch) { isEcho ? HearEcho(batch) : HearRoom(batch); })
    {
        // The token goes out before any request; the echo has no login.
        if (!isEcho)
            socket.Send(WireClient(server.services).LogIn(std::to_string(index)).token);
        // Fills one channel after another. With 50 places in each, members 0 to 49 would choose
        // channel 1 and member 50 channel 2.
        const std::string town = RoomOfChannel(ChannelChoiceType{1 + index / TownChannelPlayerCount});
        socket.Send(PackRequest(Hello{}) + PackRequest(Enter{town, true, true}));
        // The view's number stays zero until HearRoom or HearEcho has had its answer, and the
        // requests below need it.
        if (!socket.WaitUntil([this] { return viewId != 0; }))
            throw std::runtime_error("a member did not get in");
        socket.Send(PackRequest(Create{viewId, false, "NetworkPlayer"}));
    }

    // Sendings go in fours: 0 and 2 carry a position, 1 a call and 3 nothing, so a position and a
    // call never share a turn.
    void Act(int sending)
    {
        if (sending % SendingsPerPosition == 0)
            socket.Send(PackRequest(Move{viewId, {sending * 0.01f, 1}}));
        if (sending % SendingsPerCall == 1) {
            const std::string now = std::to_string(Steady::now().time_since_epoch().count());
            socket.Send(PackRequest(Call{viewId, "BaseAttack", To::Others, 0, {now, "1", "0", "23"}}));
        }
    }

    /// The milliseconds that each call took to get here.
    const std::vector<float>& AwaitCalls(size_t count)
    {
        // Tests for equality, so the caller has to work out the exact number of calls.
        if (!socket.WaitUntil([&] { return delays.size() == count; }))
            throw std::runtime_error("calls were lost");
        return delays;
    }

private:
    void HearRoom(const std::string& batch)
    {
        const std::vector<RoomNotice> notices = UnpackNotices(batch).value();
        for (const RoomNotice& notice : notices) {
            if (const auto* joined = std::get_if<room_notice::Joined>(&notice))
                viewId = joined->localNumber * ViewIdsPerMember;
            if (const auto* call = std::get_if<room_notice::Called>(&notice))
                NoteDelay(call->arguments[0]);
        }
    }

    // Looks at the first request of a batch only. That is enough, since Hello leads the first
    // batch and later ones hold a single request. Any number but zero would do for the view, as
    // nobody else hears it.
    void HearEcho(const std::string& batch)
    {
        const RoomRequest request = UnpackRequests(batch).value().front();
        if (std::holds_alternative<Hello>(request))
            viewId = ViewIdsPerMember;
        if (const auto* call = std::get_if<Call>(&request))
            NoteDelay(call->arguments[0]);
    }

    // Reads back the clock ticks that Act wrote. Sender and receiver share one process, so both
    // times come from the same clock.
    void NoteDelay(const std::string& stamp)
    {
        const Steady::time_point sentAt(Steady::duration(std::stoll(stamp)));
        delays.push_back(std::chrono::duration<float, std::milli>(Steady::now() - sentAt).count());
    }

    int viewId = 0;
    std::vector<float> delays;
    // Declared last, so that the number and the delays its handler writes to exist before it opens
    // and outlive it.
    BareSocket socket;
};

/// All channels full of members who walk and strike; or the same crowd sending the same to a bare echo.
/// The crowd needs cores of its own, so the program must not be pinned to one.
void FullTown(benchmark::State& state, bool isEcho)
{
    Server server;
    // A list, because its elements never move: the sockets' handlers hold `this`, and the turns
    // hold pointers to the members.
    std::list<Member> crowd;
    std::vector<std::pair<Member*, int>> turns;
    // The phases 0 to 3 spread the calls, so that about a quarter of the crowd strikes in each
    // round.
    for (int index = 0; index < Crowd; ++index)
        turns.emplace_back(&crowd.emplace_back(server, index, isEcho), index % SendingsPerCall);
    // As in play, the members of a channel are not in step with each other.
    std::ranges::shuffle(turns, std::mt19937(1));

    constexpr int Sendings = RunSeconds * RoomBatchesPerSecond;
    // Read once everybody is in, which keeps the logins out of the result.
    const double busyAtStart = server.BusySeconds();
    for (auto _ : state) {
        const Steady::time_point start = Steady::now();
        for (int turn = 0; turn < Sendings * Crowd; ++turn) {
            // Each turn is due at a time counted from the start, so one late turn does not push
            // back the rest. With a period of 50,000 microseconds and a crowd of 1000, turns are
            // 50 microseconds apart.
            std::this_thread::sleep_until(start + turn * SendingPeriod / Crowd);
            const auto& [member, phase] = turns[turn % Crowd];
            member->Act(turn / Crowd + phase);
        }
    }
    state.counters["service_cores"] = (server.BusySeconds() - busyAtStart) / RunSeconds;

    std::vector<float> delays;
    // At 200 sendings each member makes 50 calls. In a room it hears 50 from every other member of
    // its channel, at the echo only its own 50.
    const size_t callsForEach = Sendings / SendingsPerCall * (isEcho ? 1 : TownChannelPlayerCount - 1);
    for (Member& member : crowd)
        std::ranges::copy(member.AwaitCalls(callsForEach), std::back_inserter(delays));
    std::ranges::sort(delays);
    state.counters["deliveries"] = delays.size();
    state.counters["median_ms"] = delays[delays.size() / 2];
    // Of 1000 sorted delays this is the one at index 990.
    state.counters["p99_ms"] = delays[delays.size() * 99 / 100];
    state.counters["slowest_ms"] = delays.back();
}
// Real time, because the sending thread sleeps through much of the run.
BENCHMARK_CAPTURE(FullTown, Rooms, false)->Iterations(1)->UseRealTime()->Unit(benchmark::kSecond);
BENCHMARK_CAPTURE(FullTown, BareEcho, true)->Iterations(1)->UseRealTime()->Unit(benchmark::kSecond);

} // namespace
