#pragma once

#include "engine/app/world.h"
#include "engine/routine/routine.h"

#include <thread>

enum class Pace {
    Instant,
    WallClock, ///< For real sockets: the World's real time is that of the machine.
};

/// Steps the World until `holds`, and throws if that takes longer than any test should.
inline void StepUntil(engine::World& world, const std::function<bool()>& holds, Pace pace = Pace::Instant)
{
    constexpr double MostSeconds = 120;
    const double limit = world.clock.RealSeconds() + MostSeconds;
    while (!holds()) {
        if (world.clock.RealSeconds() > limit)
            throw std::runtime_error("waited in vain");
        if (pace == Pace::WallClock)
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        world.Step(pace == Pace::WallClock ? engine::ToTicks(0.001) : engine::FrameTicks);
    }
}

/// Steps the World until the task has its result.
template <class T>
T Await(engine::World& world, engine::Task<T> task, Pace pace = Pace::Instant)
{
    std::optional<T> result;
    const auto keep = [](engine::Task<T> task, std::optional<T>* into) -> engine::Routine { *into = co_await task; };
    world.MakeCurrent();
    const engine::RoutineHandle routine = engine::StartRoutine(keep(std::move(task), &result));
    const engine::ScopeGuard stop([&] { routine.Stop(); });
    StepUntil(world, [&] { return !routine.IsRunning(); }, pace);
    return std::move(result.value());
}
