#include "bench/session.h"
#include "engine/app/temporary_folder.h"
#include "game/data/data_manager.h"

#include <benchmark/benchmark.h>
#include <fstream>

namespace {

constexpr int Mails = 100;
constexpr int FramesOfAClaim = 60;

/// The slowest frame of the second that follows a tap, in milliseconds. It includes the local server's work.
double SlowestFrameAfter(Session& session, const std::string& button)
{
    std::chrono::duration<double, std::milli> slowest{};
    for (int frame = 0; frame < FramesOfAClaim; ++frame) {
        const auto start = std::chrono::steady_clock::now();
        if (frame == 0)
            session.Do("tap " + button);
        session.Picture();
        slowest = std::max<decltype(slowest)>(slowest, std::chrono::steady_clock::now() - start);
    }
    return slowest.count();
}

void OpenMenu(Session& session)
{
    session.Do("tap MenuBtn");
    session.RunSeconds(1);
}

/// In a game that has never shown the screen.
void RewardScreenOpens(benchmark::State& state, const char* tile)
{
    Session session;
    OpenMenu(session);
    for (auto _ : state)
        state.counters["slowest_frame_ms"] = SlowestFrameAfter(session, std::string("SubMenu/") + tile);
}
BENCHMARK_CAPTURE(RewardScreenOpens, quests, "Quest")->Iterations(1);
BENCHMARK_CAPTURE(RewardScreenOpens, passes, "Pass")->Iterations(1);
BENCHMARK_CAPTURE(RewardScreenOpens, attendance, "Attendance")->Iterations(1);
BENCHMARK_CAPTURE(RewardScreenOpens, dice, "Dice")->Iterations(1);
BENCHMARK_CAPTURE(RewardScreenOpens, roulette, "Roulette")->Iterations(1);

void RouletteSpins(benchmark::State& state)
{
    Session session;
    OpenMenu(session);
    SlowestFrameAfter(session, "SubMenu/Roulette");
    for (auto _ : state)
        state.counters["slowest_frame_ms"] = SlowestFrameAfter(session, "ButtonSpin");
}
BENCHMARK(RouletteSpins)->Iterations(1);

std::string PlayerWithMails()
{
    std::string mails;
    for (int number = 1; number <= Mails; ++number)
        mails += fmt::format(R"({}{{"idx": "{}", "enddate": "2099-01-01 00:00:00", )"
                             R"("item": [["dia", "", "5"], ["equip", "w_item{}", "1"]]}})",
                             number > 1 ? "," : "", 1000 + number, 1 + number % 20);
    return R"({"user": {"nick": "Postman", "stage": 1, "maxstage": 1}, "startGame": "Y", "mail": [)" + mails + "]}";
}

void HundredMailsAreClaimed(benchmark::State& state)
{
    const engine::TemporaryFolder folder;
    const std::string file = folder.path / "postman.json";
    std::ofstream(file) << PlayerWithMails();

    Session session(file);
    OpenMenu(session);
    SlowestFrameAfter(session, "SubMenu/Post");
    for (auto _ : state)
        state.counters["slowest_frame_ms"] = SlowestFrameAfter(session, "AllReceiveBtn");
    if (!game::DataManager::Instance()->postList.empty())
        state.SkipWithError("the mails were not claimed");
}
BENCHMARK(HundredMailsAreClaimed)->Iterations(1);

} // namespace
