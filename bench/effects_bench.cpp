/*
 * Measures what particle effects cost when drawn in software, with a different set of skills in
 * each benchmark. Fight makes the lasting effects, those of a blow and one stopped effect for each
 * skill. It then replays blows and skills on a schedule counted in frames, while it steps the
 * world, composes the frame and rasterizes it. Beside the mean time it reports the worst frame.
 */
#include "engine/app/random.h"
#include "engine/app/temporary_folder.h"
#include "engine/asset/assets.h"
#include "engine/draw/camera.h"
#include "engine/draw/particles.h"
#include "engine/draw/raster.h"
#include "engine/draw/screen.h"
#include "engine/scene/template.h"

#include <benchmark/benchmark.h>

#include <ctime>

using namespace engine;

namespace {

constexpr int Frames = 1200;
constexpr int FramesBetweenCasts = 30;
constexpr int FramesBetweenBlows = 15;
constexpr int HitsOfABlow = 8;

using Names = std::vector<const char*>;

const Names AlwaysShown{"VFXForceBoss", "VFXShock", "VFXShock",      "VFXShock",      "VFXShock",
                        "VFXLoot",      "VFXLoot",  "VFXPetMissile", "VFXPetMissile", "VFXPetMissile"};
const Names OfABlow{"VFXAttackDragon", "VFXDie01", "VFXDie01", "VFXPetSwordAura"};

/// Draws only the effects of a busy fight in software, from the first cast on. The skills are cast in turn, far more
/// often than their cooldowns allow, and the hero keeps turning round. What `Empty` takes is not the effects' cost.
void Fight(benchmark::State& state, Names skills)
{
    const TemporaryFolder folder;
    World world{{.dataFolder = folder.path, .shippedPacks = PacksBesideProgram()}};
    world.Get<Assets>().MountAllShipped();
    Object::Create("Camera").Add<Camera>();
    // Without skills it makes nothing from any list, so `Empty` runs the same loop with no effect
    // at all.
    const auto make = [&](const Names& names, float scatter) {
        std::vector<Particles*> effects;
        for (const char* name : skills.empty() ? Names{} : names) {
            Object& object = Instantiate(name);
            object.position = EngineRandom().PointInCircle(scatter);
            effects.push_back(object.Find<Particles>());
        }
        return effects;
    };
    make(AlwaysShown, 2);
    std::vector<Particles*> blow = make(OfABlow, 1);
    std::ranges::copy(make(Names(HitsOfABlow, "VFXCriticalAura"), 2), std::back_inserter(blow));
    const std::vector<Particles*> casts = make(skills, 0);
    std::ranges::for_each(casts, &Particles::Stop);

    Bitmap picture(1920, 1080);
    size_t count = 0;
    // std::clock counts the CPU time of the process, so a frame that merely waits does not become
    // the worst.
    std::clock_t worst = 0;
    for (auto _ : state) {
        const std::clock_t start = std::clock();
        if (count % FramesBetweenBlows == 0)
            for (Particles* effect : blow)
                effect->Play();
        // The frame decides whose turn it is: at count 210 with six skills, 210 / 30 % 6 = 1 picks
        // the second. A skill that is still playing loses its turn, and the next follows 30 frames
        // later.
        if (count % FramesBetweenCasts == 0 && !casts.empty())
            if (Particles& cast = *casts[count / FramesBetweenCasts % casts.size()]; !cast.IsPlaying()) {
                cast.flipped = !cast.flipped;
                cast.Play();
            }
        ++count;
        world.Step();
        const Frame frame = world.Get<Screen>().Compose();
        // Paints the whole picture, so the cost does not depend on how much has changed since the
        // last frame.
        Rasterize(frame, frame.rect, {picture.pixels.data(), picture.width});
        if (count > 1) // The first frame brings all that a real fight gathers over many.
            worst = std::max(worst, std::clock() - start);
    }
    state.counters["worst ms"] = 1000.0 * static_cast<double>(worst) / CLOCKS_PER_SEC;
}

// The commas split the names into several macro arguments, and the variadic tail joins them again
// into one braced list, which may be empty. The fixed number of iterations gives each set the same
// schedule.
#define FIGHT(Name, ...)                                                                                               \
    BENCHMARK_CAPTURE(Fight, Name, {__VA_ARGS__})->Iterations(Frames)->Unit(benchmark::kMillisecond)

FIGHT(Empty);
FIGHT(Early, "VFXXCut", "VFXLunge", "VFXClippling", "VFXChain", "VFXSwordBless", "VFXSparkStun");
FIGHT(Middle, "VFXBoom", "VFXSpeedUp", "VFXTornado", "VFXSoulSwordEnd", "VFXLinoleum", "VFXBigSword");
FIGHT(Late, "VFXLightning2", "VFXDraclaw", "VFXRoundAttack", "VFXDefaultDragon", "VFXTeleport", "VFXNewFirebeam");

} // namespace
