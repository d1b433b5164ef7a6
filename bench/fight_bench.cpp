#include "engine/app/temporary_folder.h"
#include "engine/draw/raster.h"
#include "gallery/fight/hunt.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

constexpr int MostMonsters = 600;
constexpr Vec2 WholeField{16, 15};
constexpr int WarmUpFrames = 300;
/// So that every run covers the same half minute of the fight.
constexpr int MeasuredFrames = 1800;

struct Fight {
    Fight() { gallery::Boot(world); }

    TemporaryFolder folder;
    World world{{.dataFolder = folder.path, .shippedPacks = PacksBesideProgram()}};
};

/// A frame without drawing. Each monster has a skeleton, an agent, a collider and an HP bar, and as much room as
/// when the most of them share the whole field.
void HuntedMonsters(benchmark::State& state)
{
    Fight fight;
    gallery::Hunt& hunt = *gallery::Hunt::Instance();
    hunt.monsterCount = static_cast<int>(state.range(0));
    hunt.ground = Box::Around({}, WholeField * std::sqrt(static_cast<float>(hunt.monsterCount) / MostMonsters));
    for (int frame = 0; frame < WarmUpFrames; ++frame)
        fight.world.Step();

    for (auto _ : state)
        fight.world.Step();
    state.SetComplexityN(state.range(0));
}
BENCHMARK(HuntedMonsters)
    ->ArgsProduct({{50, 150, 300, 450, MostMonsters}})
    ->Iterations(MeasuredFrames)
    ->Complexity()
    ->Unit(benchmark::kMillisecond);

/// A frame of the gallery's first page, drawn whole in software.
void FightPicture(benchmark::State& state)
{
    Fight fight;
    Bitmap picture(1920, 1080);
    for (auto _ : state) {
        fight.world.Step();
        const Frame frame = fight.world.Get<Screen>().Compose();
        Rasterize(frame, frame.rect, {picture.pixels.data(), picture.width});
    }
}
BENCHMARK(FightPicture)->Iterations(MeasuredFrames)->Unit(benchmark::kMillisecond);

} // namespace
