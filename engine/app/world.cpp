/*
 * Drives the game frame by frame and owns its services, which are made on first request and freed
 * newest first. Step moves the clocks, then runs input, deliveries, physics, component ticks,
 * routines and the later phases in a fixed order. Entry points such as Step, SetPaused and End
 * first make their World current, because services and free functions find it through that
 * per-thread pointer.
 */
#include "engine/app/world.h"

#include "engine/app/input.h"
#include "engine/app/random.h"
#include "engine/base/log.h"
#include "engine/routine/scheduler.h"
#include "engine/scene/scene.h"

#include <atomic>

namespace engine {
namespace {

constexpr Ticks SlowStepTicks = TicksPerSecond / 10;

struct SeededRandom : Random {
    SeededRandom() : Random(World::Current().platform.seed) {}
};

} // namespace

World::World(Platform platform) : platform(std::move(platform))
{
    // Must come before the first Get: a service's constructor may ask for World::Current().
    MakeCurrent();
    scheduler = &Get<Scheduler>();
    scene = &Get<Scene>();
}

World::~World()
{
    // Cleanup code must see this World as current; the one that was current before is put back at
    // the end.
    World* const other = std::exchange(current, this);

    // Hooks and scope guards run while everything they may want is still there.
    scene->DeactivateAll();
    scheduler->StopAll();

    tearingDown = true;
    scene->DestroyAll();
    scheduler->StopAll();
    inbox->TakeAll();
    while (!servicesByAge.empty()) {
        // Its slot is cleared before the service itself is freed at the end of the round, so older
        // services can still be reached from its destructor.
        const std::shared_ptr<void> newest = std::move(servicesByAge.back());
        servicesByAge.pop_back();
        std::ranges::replace(services, newest.get(), nullptr);
    }
    current = other == this ? nullptr : other;
}

void World::Step(Ticks realTimePassed)
{
    MakeCurrent();
    clock.real += realTimePassed;
    if (paused) {
        Deliver();
        scheduler->Run(Step::RealTime);
        scene->FreeDestroyed();
        return;
    }

    ++clock.frame;
    // Game time moves by the scaled frame length, not by the real time passed, and by at least one
    // tick even at scale 0.
    clock.lastFrame = std::max<Ticks>(std::llround(FrameTicks * clock.scale), 1);
    clock.game += clock.lastFrame;

    Get<Input>().BeginFrame();
    Run(Phase::Input);
    Deliver();
    scene->StartNewComponents();
    // Catches up in whole steps; what is left over waits for a later frame, so a frame may have no
    // step or several.
    while (clock.physics + PhysicsStepTicks <= clock.game)
        StepPhysics();
    scene->StartNewComponents();
    scene->Run(Hook::Tick);
    scheduler->Run(Step::Frame);
    // True when this frame reached or crossed a multiple of the slow step. Were that 100 ticks, a
    // frame of 16 ending at 112 leaves 12 and runs it; one ending at 128 leaves 28 and doesn't.
    if (clock.game % SlowStepTicks < clock.lastFrame)
        scheduler->Run(Step::Slow);
    scheduler->Run(Step::RealTime);
    scheduler->Run(Step::DelayedCalls);
    scheduler->Run(Step::Tweens);
    Run(Phase::Agents);
    Run(Phase::Animation);
    scene->Run(Hook::LateTick);
    Run(Phase::Layout);
    Run(Phase::Cameras);
    Run(Phase::Sound);
    scene->FreeDestroyed();
}

void World::StepPhysics()
{
    clock.physics += PhysicsStepTicks;
    clock.inPhysicsStep = true;
    scene->Run(Hook::PhysicsTick);
    scheduler->Run(Step::Physics);
    Run(Phase::Movement);
    clock.inPhysicsStep = false;
}

void World::Deliver()
{
    for (const auto& delivery : inbox->TakeAll())
        LogFailureOf(delivery, [] { return "a delivery"; });
}

void World::RunAt(Phase phase, std::function<void()> newWork)
{
    work[static_cast<size_t>(phase)].push_back(std::move(newWork));
}

void World::Run(Phase phase)
{
    // By index and by copy: the work may be the first to ask for another service of this phase.
    const auto& list = work[static_cast<size_t>(phase)];
    for (size_t i = 0; i < list.size(); ++i)
        LogFailureOf(std::function(list[i]),
                     [&] { return fmt::format("phase {} of a frame", static_cast<int>(phase)); });
}

void World::SetPaused(bool nowPaused)
{
    MakeCurrent();
    if (std::exchange(paused, nowPaused) == nowPaused)
        return;
    if (paused)
        Get<Input>().Interrupt();
    onPaused(paused);
    scene->TellPaused(paused);
}

void World::SetFocused(bool nowFocused)
{
    MakeCurrent();
    if (std::exchange(focused, nowFocused) == nowFocused)
        return;
    if (!focused)
        Get<Input>().Interrupt();
    scene->TellFocus(focused);
}

void World::RequestClose()
{
    MakeCurrent();
    if (onCloseRequest)
        onCloseRequest();
    else
        End(Ending::Quit);
}

void World::End(Ending how)
{
    MakeCurrent();
    if (ending)
        return;
    // Set before the components are told, so a call to End from within OnQuit returns at once and
    // the first ending stands.
    ending = how;
    scene->TellQuit();
}

UtcTime World::UtcNow() const
{
    if (platform.wallClock)
        return platform.wallClock();
    // Multiplying before dividing keeps the milliseconds, which whole-number division would
    // otherwise cut off.
    return platform.utcAtStart + std::chrono::milliseconds(clock.real * 1000 / TicksPerSecond);
}

size_t World::NewServiceIndex()
{
    // All Worlds share this numbering, and they may run on different threads, hence the atomic.
    static std::atomic<size_t> count;
    return count++;
}

void World::Keep(size_t index, std::shared_ptr<void> service)
{
    services.resize(std::max(services.size(), index + 1));
    services[index] = service.get();
    // A service comes here once its constructor is done, so those it asked for while being made
    // are older and outlive it.
    servicesByAge.push_back(std::move(service));
}

Random& EngineRandom()
{
    return Service<SeededRandom>();
}

} // namespace engine
