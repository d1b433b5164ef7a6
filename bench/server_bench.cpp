#include "backend/front.h"
#include "engine/app/temporary_folder.h"
#include "tests/support/wire_client.h"

#include <benchmark/benchmark.h>

#include <future>
#include <numeric>

using namespace game;
using namespace game::DBData;

namespace {

constexpr int Crowd = 2000;
constexpr double SlowestAnswerSeconds = 0.1;

/// The services on their port, and the way there.
struct Server {
    std::string Ask(const backend::Request& request)
    {
        const auto reply = std::make_shared<std::promise<HttpReply>>();
        const auto exchange =
            network->Send({request.method, front.Address() + request.target, request.headers, request.body},
                          {[](size_t) {}, [reply](HttpReply given) { reply->set_value(std::move(given)); }});
        return reply->get_future().get().body;
    }

    void Expect(const backend::Request& request)
    {
        if (DecodeReply<BaseData>(Ask(request)).status != "SUCESS")
            throw std::runtime_error("the server refused " + request.target);
    }

    WireClient SignIn(int player)
    {
        WireClient client([this](const backend::Request& request) { return Ask(request); });
        client.LogIn(std::to_string(player));
        return client;
    }

    TemporaryFolder folder;
    backend::Services services{{.dataFolder = folder.path}};
    backend::Front front{services};
    std::shared_ptr<Network> network = MakeRealNetwork();
};

std::vector<Quest> Rows(int count, int64_t progress)
{
    std::vector<Quest> rows;
    for (int row = 0; row < count; ++row)
        rows.push_back({.code = fmt::format("q_{}", row), .progress = progress * row * 7919, .achieve = row * 31});
    return rows;
}

/// As much as a far advanced player has: some 800 rows, each list changed since the last save.
backend::Request FullSaveOf(WireClient& client, int64_t turn)
{
    Form form{client.Money({.gold = 1e20 * turn})};
    for (const char* key : {"weapon", "armor",     "hat",   "orora",       "ring",         "artifact",      "use_item",
                            "conect", "costume",   "infqu", "infqu_today", "tutorial",     "skill",         "opening",
                            "job",    "job_stack", "stats", "dungeon",     "event_attend", "default_config"})
        form.push_back(client.List(key, Rows(40, turn * 100 + form.size())));
    return client.Make("item_proc_v2", form);
}

backend::Request StageSaveOf(WireClient& client, int64_t turn)
{
    const std::string stage = std::to_string(turn);
    return client.Make("user_proc", {{"type", "stage_update"}, {"stage", stage}, client.Secret("maxstage", stage)});
}

/// What the game uploads every minute: the quests and the purse.
backend::Request ScheduledSaveOf(WireClient& client, int64_t turn)
{
    return client.Make("item_proc_v2", {client.List("infqu", Rows(11, turn)), client.List("infqu_today", Rows(9, turn)),
                                        client.List("pass_user", Rows(30, turn)), client.Money({.gold = 1e20 * turn})});
}

/// On a busy machine most of the wait is for a core, and only the processor time of all threads tells what was done.
/// That is exact when the program is pinned to one core.
struct Cost {
    /// Gives the seconds that `work` took.
    double Add(auto work)
    {
        const std::clock_t cpuAtStart = std::clock();
        const auto start = std::chrono::steady_clock::now();
        work();
        const double seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
        cpu += static_cast<double>(std::clock() - cpuAtStart) / CLOCKS_PER_SEC;
        wait += seconds;
        return seconds;
    }

    double wait = 0;
    double cpu = 0;
};

/// Times `work`, and after each turn the bare carrying of so many bytes to the same port.
void CompareWithBare(benchmark::State& state, Server& server, auto prepare, auto work)
{
    Cost own;
    Cost bare;
    for (int64_t turn = 1; auto _ : state) {
        const backend::Request request = prepare(turn++);
        std::vector<size_t> sizes;
        state.SetIterationTime(own.Add([&] { sizes = work(request); }));
        for (const size_t size : sizes)
            bare.Add([&, body = std::string(size, 'x')] { server.Ask({"POST", "/bare", "", {}, body}); });
        state.counters["bytes"] = sizes.back();
    }
    state.counters["times_bare"] = own.wait / bare.wait;
    state.counters["cpu_times_bare"] = own.cpu / bare.cpu;
    state.counters["cpu_us"] = 1e6 * own.cpu / state.iterations();
}

void Save(benchmark::State& state, backend::Request (*make)(WireClient&, int64_t))
{
    Server server;
    WireClient client = server.SignIn(0);
    CompareWithBare(
        state, server, [&](int64_t turn) { return make(client, turn); },
        [&](const backend::Request& request) {
            server.Expect(request);
            return std::vector{request.body.size()};
        });
}
BENCHMARK_CAPTURE(Save, Full, FullSaveOf)->UseManualTime()->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Save, Stage, StageSaveOf)->UseManualTime()->Unit(benchmark::kMicrosecond);

void SignInWithFullPlayer(benchmark::State& state)
{
    Server server;
    WireClient client = server.SignIn(0);
    server.Expect(FullSaveOf(client, 1));
    CompareWithBare(
        state, server, [](int64_t) { return backend::Request(); },
        [&](const backend::Request&) {
            return std::vector{size_t{0}, server.Ask(server.SignIn(0).Make("user_info")).size()};
        });
}
BENCHMARK(SignInWithFullPlayer)->UseManualTime()->Unit(benchmark::kMicrosecond);

/// The longest wait for an answer if requests that take so long come in evenly from so many players.
double LongestWait(const std::vector<double>& durations, double players)
{
    double wait = 0;
    double longest = 0;
    for (const double duration : durations) {
        wait = std::max(wait - 60 / players, 0.0) + duration;
        longest = std::max(longest, wait);
    }
    return longest;
}

/// Saves of a crowd are timed one by one, the client's share of the line included; from those times follows how many
/// players the one thread of the services could serve.
void PlayersOnOneCore(benchmark::State& state)
{
    Server server;
    std::vector<WireClient> crowd;
    for (int player = 0; player < Crowd; ++player)
        server.Expect(FullSaveOf(crowd.emplace_back(server.SignIn(player)), 1));

    Cost cost;
    std::vector<double> durations;
    for (int64_t turn = 0; auto _ : state) {
        const backend::Request save = ScheduledSaveOf(crowd[turn % Crowd], turn + 2);
        state.SetIterationTime(durations.emplace_back(cost.Add([&] { server.Expect(save); })));
        ++turn;
    }
    double players = 60 * durations.size() / std::reduce(durations.begin(), durations.end());
    while (players >= 1 && LongestWait(durations, players) > SlowestAnswerSeconds)
        players *= 0.98;
    state.counters["players"] = std::floor(players);
    state.counters["players_by_cpu"] = std::floor(60 * durations.size() / cost.cpu);
    state.counters["slowest_ms"] = 1000 * std::ranges::max(durations);
}
BENCHMARK(PlayersOnOneCore)->UseManualTime()->Iterations(5 * Crowd)->Unit(benchmark::kMicrosecond);

void StartOfServices(benchmark::State& state)
{
    const TemporaryFolder folder;
    for (auto _ : state) {
        backend::Services services({.dataFolder = folder.path});
        const backend::Front front(services);
    }
}
BENCHMARK(StartOfServices)->UseRealTime()->Unit(benchmark::kMicrosecond);

} // namespace
