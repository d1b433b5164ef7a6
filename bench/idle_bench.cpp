#include "bench/session.h"
#include "game/hud/sleep_check.h"

using namespace game;

namespace {

constexpr int LongestMeasuring = 900;
constexpr int MeasuredSeconds = 60;

/// From waking to the popup with the reward.
void DayAway(benchmark::State& state)
{
    Session session;
    for (auto _ : state)
        session.ReportWorstFrame(state, 2, [&] { session.Do("suspend 86400"); });
    session.Do("read PopupOfflineReward");
}
BENCHMARK(DayAway)->Apply(WorstFrame);

/// A second of the sleep screen, so that 10 ms are 1 % of a core. bench/running.sh adds what the window costs.
void SleepingSecond(benchmark::State& state, int secondsAsleep)
{
    Session session;
    PressSleepButton();
    session.RunSeconds(secondsAsleep);
    session.Picture();
    for (auto _ : state)
        for (int frame = 0; frame < Session::FramesPerSecond; ++frame)
            session.Picture();
}
BENCHMARK_CAPTURE(SleepingSecond, measuring, 5)->Iterations(MeasuredSeconds)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(SleepingSecond, afterwards, LongestMeasuring + 5)
    ->Iterations(MeasuredSeconds)
    ->Unit(benchmark::kMillisecond);

} // namespace
