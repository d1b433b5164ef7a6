/*
 * Measures drawing the game's places in software at 1920 by 1080. Wander times whole frames while
 * the camera drifts over one place, with or without effects. ChangePlace times only the frame in
 * which a new place appears, after a given notice. Both work on a Stage, whose DrawFrame steps the
 * world, composes the screen and rasterizes it.
 */
#include "engine/app/random.h"
#include "engine/app/temporary_folder.h"
#include "engine/asset/assets.h"
#include "engine/draw/camera.h"
#include "engine/draw/particles.h"
#include "engine/draw/pictures.h"
#include "engine/draw/raster.h"
#include "engine/scene/template.h"
#include "game/battle/map_binding.h"

#include <benchmark/benchmark.h>

#include <thread>

using namespace engine;
using namespace std::chrono_literals;

namespace {

constexpr int Places = 40;

/// A bare field under a camera, drawn in software.
struct Stage {
    Stage()
    {
        // The packs are mounted first, so that the field's template can be found.
        world.Get<Assets>().MountAllShipped();
        map = Instantiate("StageField").Get<game::MapBinding>();
    }

    void DrawFrame()
    {
        world.Step();
        const Frame frame = world.Get<Screen>().Compose();
        // Passes the whole rectangle and not just what has changed, so a still scene costs as much
        // as a moving one.
        Rasterize(frame, frame.rect, {picture.pixels.data(), picture.width});
    }

    const TemporaryFolder folder;
    // Stands between the folder, whose path it takes, and the camera, which is created in it.
    World world{{.dataFolder = folder.path, .shippedPacks = PacksBesideProgram()}};
    Object& camera = Object::Create("Camera").Add<Camera>().Owner();
    game::MapBinding* map;
    Bitmap picture{1920, 1080};
};

/// Draws all of every frame, with the camera wandering over a place.
void Wander(benchmark::State& state, int mapCode, std::vector<const char*> effects)
{
    Stage stage;
    stage.map->Dress(mapCode);
    for (const char* name : effects) {
        Object& object = Instantiate(name, &stage.camera);
        object.position = EngineRandom().PointInCircle(2);
        Particles& effect = *object.Find<Particles>();
        // Starts each effect again when it ends, so that the load lasts however many iterations
        // are run.
        effect.finished.Listen(effect, [&effect] { effect.Play(); });
    }

    for (auto _ : state) {
        const auto seconds = static_cast<float>(Time().Seconds());
        // The camera swings between -7 and 7 sideways and between -0.1 and 1.1 in height. The two
        // swings take about 16 and 21 seconds, so the path is slow to repeat.
        stage.camera.position = {7 * std::sin(seconds * 0.4f), 0.5f + 0.6f * std::sin(seconds * 0.3f)};
        stage.DrawFrame();
    }
}

/// The frame in which the place changes, for each place in turn, announced so long before. "worst" is in ms.
void ChangePlace(benchmark::State& state, std::chrono::milliseconds notice)
{
    Stage stage;
    stage.world.Get<Pictures>().decodesInBackground = true;
    stage.camera.position = {0, 0.9f};
    int mapCode = 0;
    double worst = 0;
    for (auto _ : state) {
        // Raised before use, so the codes run from 1 to 40 and each turn shows a place new to this
        // stage. Preparing and sleeping come before the clock starts.
        game::MapBinding::Prepare(++mapCode);
        std::this_thread::sleep_for(notice);
        const auto start = std::chrono::steady_clock::now();
        stage.map->Dress(mapCode);
        stage.DrawFrame();
        const std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - start;
        state.SetIterationTime(seconds.count());
        worst = std::max(worst, seconds.count() * 1000);
    }
    state.counters["worst"] = worst;
}

// Manual time leaves out the notice, which would otherwise outweigh the frame. The fixed number of
// iterations keeps the codes within the places.
BENCHMARK_CAPTURE(ChangePlace, Prepared, 200ms)->Iterations(Places)->UseManualTime()->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ChangePlace, AtOnce, 0ms)->Iterations(Places)->UseManualTime()->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Wander, Riverside, 1, {})->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Wander, Subway, 2, {})->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Wander, Rain, 4, {})->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Wander, Mist, 25, {})->Unit(benchmark::kMillisecond);
// The same place as Riverside, so the difference between the two is the cost of these ten effects.
BENCHMARK_CAPTURE(Wander, RiversideWithEffects, 1,
                  {"VFXXCut", "VFXSwordAura", "VFXSwordAura", "VFXSwordAura", "VFXSwordAura", "VFXCriticalAura",
                   "VFXCriticalAura", "VFXCoinBurst", "VFXTornado", "VFXBoom"})
    ->Unit(benchmark::kMillisecond);

} // namespace
