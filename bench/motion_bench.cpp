/*
 * Measures a physics step with 300 walking bodies and 20 triggers in the engine, and beside it a
 * bare loop that moves as many points and compares every pair. The bare loop knows no bodies,
 * agents or walls, so it is only a scale for the engine's time.
 */
#include "engine/app/random.h"
#include "engine/app/world.h"
#include "engine/motion/motion.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

constexpr int Walkers = 300;
constexpr int Triggers = 20;
constexpr Box Field{{-10, -4}, {10, 4}};

/// One frame with exactly one physics step.
void WalkingBodies(benchmark::State& state)
{
    World world({});
    // Stretches or shrinks a frame to the length of one physics step. The cast keeps the division
    // from being done in integers.
    world.clock.scale = static_cast<float>(PhysicsStepTicks) / FrameTicks;
    auto ground = std::make_unique<WalkArea>();
    ground->outline = {Field.min, {Field.max.x, Field.min.y}, Field.max, {Field.min.x, Field.max.y}};
    Object::Create("Map").Add(std::move(ground));

    std::vector<Agent*> agents;
    for (int i = 0; i < Walkers + Triggers; ++i) {
        Object& object = Object::Create("Walker");
        object.position = EngineRandom().PointIn(Field);
        Collider& collider = object.Add<Collider>();
        // The last 20 of the 320 objects become triggers. They are four times as wide as a walker,
        // and without a Body or an Agent they stay where they are.
        collider.isTrigger = i >= Walkers;
        collider.size = Vec2{1, 1} * (collider.isTrigger ? 2 : 0.5f);
        if (!collider.isTrigger) {
            object.Add<Body>();
            agents.emplace_back(&object.Add<Agent>())->radius = 0.2f;
        }
    }
    for (auto _ : state) {
        for (Agent* agent : agents)
            if (agent->HasArrived())
                agent->SetDestination(EngineRandom().PointIn(Field));
        world.Step();
    }
}
BENCHMARK(WalkingBodies)->Unit(benchmark::kMicrosecond);

void WalkingBodies_BareEveryPair(benchmark::State& state)
{
    Random random(1);
    std::vector<Vec2> positions(Walkers + Triggers);
    std::ranges::generate(positions, [&] { return random.PointIn(Field); });
    for (auto _ : state) {
        int touching = 0;
        for (size_t a = 0; a < positions.size(); ++a) {
            positions[a] = MoveTowards(positions[a], positions[(a + 1) % positions.size()], PhysicsStep);
            // Counts each pair once by looking only at earlier points, which makes 320 * 319 / 2 =
            // 51040 comparisons an iteration.
            for (size_t b = 0; b < a; ++b)
                touching += (positions[a] - positions[b]).SquaredLength() < 1;
        }
        benchmark::DoNotOptimize(touching);
    }
}
BENCHMARK(WalkingBodies_BareEveryPair)->Unit(benchmark::kMicrosecond);

} // namespace
