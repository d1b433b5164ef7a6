#include "bench/heap.h"
#include "bench/session.h"
#include "game/core/scene_type.h"
#include "game/dungeons/dungeon_arena.h"
#include "game/dungeons/dungeon_popups.h"
#include "game/hud/scene_moves.h"

#include <benchmark/benchmark.h>

using namespace game;
using enum SceneType;

namespace {

constexpr SceneType Dungeons[] = {BuildingScene, PrisonScene, SupplyScene, DefenseScene,    InfiniteDefenseScene,
                                  MutationScene, MimicScene,  ForceScene,  DamageMeterScene};
constexpr size_t Runs = 100;
/// Too short to win, so that no run uses up a key or an entry.
constexpr double SecondsOfARun = 4;
constexpr int SecondsToTheEdge = 10;

bool Enter(Session& session, SceneType scene)
{
    EnterDungeon(scene);
    const bool hasBegun =
        session.RunUntil([] { return DungeonArena::Current() && DungeonArena::Current()->IsRunning(); }, 5);
    session.Picture();
    return hasBegun;
}

/// All the work from the press of the start button to the run's first picture. The pauses cost only their frames.
void DungeonIsEntered(benchmark::State& state)
{
    const SceneType scene = Dungeons[state.range(0)];
    state.SetLabel(NameOf(scene));
    Session session;
    for (auto _ : state)
        if (!Enter(session, scene))
            state.SkipWithError("the veteran was turned away");
}
BENCHMARK(DungeonIsEntered)->DenseRange(0, std::size(Dungeons) - 1)->Iterations(1)->Unit(benchmark::kMillisecond);

/// The longest frame after the first picture of a run, while the hero hunts by himself up to the edge of the map.
void RunBegins(benchmark::State& state)
{
    const SceneType scene = Dungeons[state.range(0)];
    state.SetLabel(NameOf(scene));
    Session session;
    if (!Enter(session, scene))
        return state.SkipWithError("the veteran was turned away");
    for (auto _ : state)
        session.ReportWorstFrame(state, SecondsToTheEdge, [&] { session.Do("key q"); });
}
BENCHMARK(RunBegins)->DenseRange(0, std::size(Dungeons) - 1)->Apply(WorstFrame);

/// The heap on the stage, after one run in each dungeon and after a hundred in all.
void MemoryAfterManyRuns(benchmark::State& state)
{
    Session session;
    for (auto _ : state)
        for (size_t run = 1; run <= Runs; ++run) {
            if (!Enter(session, Dungeons[run % std::size(Dungeons)]))
                return state.SkipWithError("the veteran was turned away");
            session.RunSeconds(SecondsOfARun);
            session.Picture();
            GoPrevMoveScene(false);
            session.Do("go BattleScene");
            session.Picture();
            if (run == std::size(Dungeons))
                state.counters["firstRoundMB"] = HeapMegabytes();
        }
    state.counters["lastRunMB"] = HeapMegabytes();
}
BENCHMARK(MemoryAfterManyRuns)->Iterations(1)->Unit(benchmark::kSecond);

} // namespace
