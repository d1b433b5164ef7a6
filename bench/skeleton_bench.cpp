#include "engine/asset/assets.h"
#include "engine/draw/camera.h"
#include "engine/skeleton/skeleton.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

constexpr int MonsterSkins = 8;
constexpr std::array Doings{"idle", "walk", "run"};

struct Crowd {
    explicit Crowd(int64_t count)
    {
        world.Get<Assets>().MountAllShipped();
        for (int i = 0; i < count; ++i) {
            Skeleton& monster = Object::Create("Monster").Add<Skeleton>();
            monster.SetData("Monster");
            monster.SetSkins({fmt::format("monster{}", i % MonsterSkins + 1)});
            monster.Play(Doings[i % Doings.size()], Repeat::Loop);
            monster.flipped = i % 5 < 2;
            monster.Owner().position = {i % 6 - 2.5f, i / 6 % 4 - 2.f};
            monsters.push_back(&monster);
        }
    }

    World world{{.shippedPacks = PacksBesideProgram()}};
    std::vector<Skeleton*> monsters;
};

/// A frame without drawing.
void AnimatedMonsters(benchmark::State& state)
{
    Crowd crowd(state.range(0));
    for (auto _ : state)
        crowd.world.Step();
}
BENCHMARK(AnimatedMonsters)->Arg(0)->Arg(50)->Arg(300)->Arg(600);

/// The same, with the poses that drawing all of them would ask for.
void PosedMonsters(benchmark::State& state)
{
    Crowd crowd(state.range(0));
    for (auto _ : state) {
        crowd.world.Step();
        for (const Skeleton* monster : crowd.monsters)
            benchmark::DoNotOptimize(monster->Pose());
    }
}
BENCHMARK(PosedMonsters)->Arg(24)->Arg(300);

/// The same, with the turned and squashed parts made or found, ready to be laid onto the picture.
void ComposedMonsters(benchmark::State& state)
{
    Crowd crowd(state.range(0));
    Object::Create("Camera").Add<Camera>();
    for (auto _ : state) {
        crowd.world.Step();
        benchmark::DoNotOptimize(Service<Screen>().Compose());
    }
}
BENCHMARK(ComposedMonsters)->Arg(24)->Iterations(1200);

} // namespace
