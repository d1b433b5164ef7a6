#include "engine/asset/assets.h"
#include "engine/draw/camera.h"
#include "engine/skeleton/skeleton.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

constexpr std::array Skins{"lost-sprout_slime", "lost-pigeon", "lost-noodle_cup"};
constexpr std::array Doings{"idle", "walk", "run"};

struct Crowd {
    explicit Crowd(int64_t count)
    {
        world.Get<Assets>().MountAllShipped();
        for (int i = 0; i < count; ++i) {
            Skeleton& monster = Object::Create("Monster").Add<Skeleton>();
            monster.SetData("Monster");
            monster.SetSkins({Skins[i / Doings.size() % Skins.size()]});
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

/// The frame in which a crowd and a boss put on the skins of a place that was not shown before, whose pictures are
/// then decoded. A place's skins begin alike, with its trait.
void MonstersOfANewPlace(benchmark::State& state)
{
    Crowd crowd(24);
    Object::Create("Camera").Add<Camera>();
    Skeleton& boss = Object::Create("Boss").Add<Skeleton>();
    boss.SetData("Boss");
    const auto common = Load<SkeletonData>("Monster");
    const auto bosses = Load<SkeletonData>("Boss");

    auto next = bosses->skins.begin();
    std::chrono::duration<double, std::milli> worst{};
    for (auto _ : state) {
        const auto start = std::chrono::steady_clock::now();
        const std::string& bossSkin = (next++)->first;
        boss.SetSkins({bossSkin});
        const auto first = common->skins.lower_bound(bossSkin.substr(0, bossSkin.find('-')));
        for (size_t i = 0; i < crowd.monsters.size(); ++i)
            crowd.monsters[i]->SetSkins({std::next(first, i % Skins.size())->first});
        crowd.world.Step();
        benchmark::DoNotOptimize(Service<Screen>().Compose());
        worst = std::max<decltype(worst)>(worst, std::chrono::steady_clock::now() - start);
    }
    state.counters["worst ms"] = worst.count();
}
BENCHMARK(MonstersOfANewPlace)->Iterations(40)->Unit(benchmark::kMillisecond);

} // namespace
