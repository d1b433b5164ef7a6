#pragma once

#include <cmath>
#include <cstdint>

namespace engine {

/// Time is counted in whole 1/60000 s, so that frames, physics steps and waits never drift apart.
using Ticks = int64_t;

constexpr Ticks TicksPerSecond = 60000;
constexpr Ticks FrameTicks = TicksPerSecond / 60;
constexpr Ticks PhysicsStepTicks = TicksPerSecond / 50;

inline Ticks ToTicks(double seconds)
{
    return std::llround(seconds * TicksPerSecond);
}

constexpr double ToSeconds(Ticks ticks)
{
    return static_cast<double>(ticks) / TicksPerSecond;
}

/// The length of a physics step. The game multiplies speeds by it, so it can never change.
constexpr float PhysicsStep = ToSeconds(PhysicsStepTicks);

/// A World's time. Only the World advances it.
struct Clock {
    float scale = 1; ///< How fast game time runs; more than 0.

    int64_t frame = 0;
    Ticks game = 0;
    Ticks lastFrame = FrameTicks; ///< The game time that this frame added.
    Ticks physics = 0;            ///< The game time of the newest physics step; less than a step behind `game`.
    Ticks real = 0;               ///< Unscaled, and running on while the game is paused.
    bool inPhysicsStep = false;

    Ticks Now() const { return inPhysicsStep ? physics : game; }
    double Seconds() const { return ToSeconds(Now()); }
    double RealSeconds() const { return ToSeconds(real); }

    /// The seconds of game time that the running frame or physics step stands for.
    float Delta() const { return inPhysicsStep ? PhysicsStep : static_cast<float>(ToSeconds(lastFrame)); }

    /// How far this frame has come from the newest physics step towards the next, from 0 to 1.
    float StepShare() const { return static_cast<float>(game - physics) / PhysicsStepTicks; }
};

} // namespace engine
