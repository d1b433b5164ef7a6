#include "bench/session.h"
#include "game/ui/popup_openers.h"

#include <benchmark/benchmark.h>

using namespace game;

namespace {

constexpr int RevealFrames = 200;

/// From the call to the first picture, in a game that has never shown it.
void ShopOpens(benchmark::State& state)
{
    Session session;
    for (auto _ : state) {
        ShowPopup(UIType::PopupStore);
        session.Picture();
    }
}
BENCHMARK(ShopOpens)->Iterations(1)->Unit(benchmark::kMillisecond);

/// The longest frame from the press to the end of the reveal, the local server's work included.
void LongestFrameOfADraw(benchmark::State& state, const char* press)
{
    Session session;
    for (const char* command : {"tap Store", "run 1", "tap Crate1/Normal", "run 3"})
        session.Do(command);
    for (auto _ : state) {
        std::chrono::duration<double> longest{};
        for (int frame = 0; frame < RevealFrames; ++frame) {
            const auto start = std::chrono::steady_clock::now();
            if (frame == 0)
                session.Do(press);
            session.Picture();
            longest = std::max<decltype(longest)>(longest, std::chrono::steady_clock::now() - start);
        }
        state.SetIterationTime(longest.count());
    }
}
BENCHMARK_CAPTURE(LongestFrameOfADraw, of90, "tap AddBuyBtn90")
    ->Iterations(3)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(LongestFrameOfADraw, of300, "tap AddBuyBtn300")
    ->Iterations(3)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);

} // namespace
