#include "bench/session.h"

#include <benchmark/benchmark.h>

namespace {

constexpr int ScreenSeconds = 3;

/// The worst frame after the last of these taps, the local server's work included. The screens on the way there are
/// drawn too, so that only those pictures are new that would be new to a player.
void WorstFrameInTheShop(benchmark::State& state, std::vector<std::string> taps)
{
    Session session;
    const auto watch = [&] {
        for (int frame = 0; frame < ScreenSeconds * Session::FramesPerSecond; ++frame)
            session.Picture();
    };
    watch();
    for (const std::string& button : std::span(taps).first(taps.size() - 1)) {
        session.Do("tap " + button);
        watch();
    }
    for (auto _ : state)
        session.ReportWorstFrame(state, ScreenSeconds, [&] { session.Do("tap " + taps.back()); });
}
BENCHMARK_CAPTURE(WorstFrameInTheShop, firstOpening, {"Store"})->Apply(WorstFrame);
BENCHMARK_CAPTURE(WorstFrameInTheShop, drawOf10, {"Store", "Crate1/Normal"})->Apply(WorstFrame);
BENCHMARK_CAPTURE(WorstFrameInTheShop, drawOf90, {"Store", "Crate1/Normal", "AddBuyBtn90"})->Apply(WorstFrame);
BENCHMARK_CAPTURE(WorstFrameInTheShop, drawOf300, {"Store", "Crate1/Normal", "AddBuyBtn300"})->Apply(WorstFrame);

} // namespace
