#include "engine/app/random.h"
#include "engine/app/temporary_folder.h"
#include "engine/asset/assets.h"
#include "engine/draw/camera.h"
#include "engine/draw/particles.h"
#include "engine/draw/raster.h"
#include "engine/scene/template.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

/// Draws all of every frame in software, with the camera wandering over the map.
void Wander(benchmark::State& state, const char* map, std::vector<const char*> effects)
{
    const TemporaryFolder folder;
    World world{{.dataFolder = folder.path, .shippedPacks = PacksBesideProgram()}};
    world.Get<Assets>().MountAllShipped();
    Instantiate(map);
    Object& camera = Object::Create("Camera").Add<Camera>().Owner();
    for (const char* name : effects) {
        Object& object = Instantiate(name, &camera);
        object.position = EngineRandom().PointInCircle(2);
        Particles& effect = *object.Find<Particles>();
        effect.finished.Listen(effect, [&effect] { effect.Play(); });
    }

    Bitmap picture(1920, 1080);
    for (auto _ : state) {
        const auto seconds = static_cast<float>(Time().Seconds());
        camera.position = {7 * std::sin(seconds * 0.4f), 1 + 7 * std::sin(seconds * 0.3f)};
        world.Step();
        const Frame frame = world.Get<Screen>().Compose();
        Rasterize(frame, frame.rect, {picture.pixels.data(), picture.width});
    }
}

BENCHMARK_CAPTURE(Wander, Nowhere, "StageField", {})->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Wander, Palace, "MapGyeongbokgung", {})->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Wander, Subway, "MapSubway", {})->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Wander, Riverside, "MapHangangRiver", {})->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Wander, RiversideWithEffects, "MapHangangRiver",
                  {"VFXXCut", "VFXSwordAura", "VFXSwordAura", "VFXSwordAura", "VFXSwordAura", "VFXCriticalAura",
                   "VFXCriticalAura", "VFXCoinBurst", "VFXTornado", "VFXBoom"})
    ->Unit(benchmark::kMillisecond);

} // namespace
