#include "bench/session.h"
#include "game/data/tables/table_manager.h"
#include "game/dungeons/runner_arena.h"

#include <benchmark/benchmark.h>

using namespace game;

namespace {

/// The runners are kept between these, about a screen's width and short of the goal.
constexpr float LeftEnd = -5;
constexpr float RightEnd = 5;
constexpr int WarmUpFrames = 420;
constexpr int MeasuredFrames = 900;

/// A picture of the infinite defense, in which the veteran's six skills and his pet strike at so many runners that
/// never die.
void InfiniteDefenseCrowd(benchmark::State& state)
{
    Session session;
    TableManager::Instance()->infiniteDefenseInfoData.SetCollection(
        {{.playTime = 600, .monCount = 1, .spawnInterval = 0.02f, .hpRate = 1, .monHp = 1e100}});
    session.Do("go InfiniteDefenseScene");
    auto& arena = dynamic_cast<RunnerArena&>(*Arena::Current());
    arena.mostRunners = static_cast<int>(state.range(0));

    const auto picture = [&] {
        for (Character* runner : arena.Candidates())
            if (float& x = runner->Owner().position.x; x < LeftEnd || x > RightEnd + 1)
                x = RightEnd;
        session.Picture();
    };
    for (int frame = 0; frame < WarmUpFrames; ++frame)
        picture();
    for (auto _ : state)
        picture();

    if (!arena.IsRunning())
        state.SkipWithError("a runner broke through");
    state.counters["runners"] = arena.Candidates().size();
    state.SetComplexityN(state.range(0));
}
BENCHMARK(InfiniteDefenseCrowd)
    ->DenseRange(100, 300, 100)
    ->Iterations(MeasuredFrames)
    ->Complexity()
    ->Unit(benchmark::kMillisecond);

} // namespace
