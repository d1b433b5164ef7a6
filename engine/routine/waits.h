#pragma once

#include "engine/app/clock.h"
#include "engine/routine/task.h"

#include <functional>
#include <memory>
#include <variant>
#include <vector>

namespace engine {

/// When a routine takes its turns.
enum class Step {
    Frame,
    Physics,
    Slow,         ///< Every 0.1 s.
    RealTime,     ///< Every frame, whatever the time scale, and also while the game is paused.
    DelayedCalls, ///< Every frame, after the other routines.
    Tweens,       ///< Every frame, after the delayed calls.
};

/// Ends at a later turn, never in the running one. A wait counts from when the one before it was due, so a chain of
/// them does not drift.
struct [[nodiscard]] TimedWait : std::suspend_always {
    Ticks length;
    std::optional<Step> step; ///< The routine's own, if none.

    void await_suspend(auto waiter) const { Suspend(*waiter.promise().fiber, waiter); }
    void Suspend(Fiber& fiber, std::coroutine_handle<> waiter) const;
};

/// On the clock of the routine's step.
inline TimedWait Seconds(double seconds)
{
    return {{}, ToTicks(seconds)};
}

inline TimedWait RealSeconds(double seconds)
{
    return {{}, ToTicks(seconds), Step::RealTime};
}

inline TimedWait NextFrame()
{
    return {{}, 0, Step::Frame};
}

inline TimedWait NextPhysicsStep()
{
    return {{}, 0, Step::Physics};
}

/// Asks at once, and then at every turn of the routine.
class [[nodiscard]] Until {
public:
    explicit Until(std::function<bool()> holds) : holds(std::move(holds)) {}

    bool await_ready() const { return holds(); }
    void await_suspend(auto waiter) const { Suspend(*waiter.promise().fiber, waiter); }
    void await_resume() const {}

private:
    void Suspend(Fiber& fiber, std::coroutine_handle<> waiter) const;

    std::function<bool()> holds;
};

namespace detail {

class Sleepers {
public:
    void Add(Fiber& fiber, std::coroutine_handle<> waiter);
    void WakeAll();

private:
    std::vector<std::weak_ptr<Fiber>> fibers;
};

} // namespace detail

/// Lets a routine wait for a callback: hand a copy out as the callback, then await it. The routine goes on inside
/// that call. Only the first answer counts, and one that nobody waits for any more is harmless.
template <class T = std::monostate>
class Answer {
public:
    void operator()(T value = {}) const
    {
        if (IsGiven())
            return;
        const std::shared_ptr<State> kept = state;
        kept->value = std::move(value);
        kept->sleepers.WakeAll();
    }

    bool IsGiven() const { return state->value.has_value(); }

    bool await_ready() const { return IsGiven(); }
    void await_suspend(auto waiter) const { state->sleepers.Add(*waiter.promise().fiber, waiter); }
    T await_resume() const { return *state->value; }

private:
    struct State {
        std::optional<T> value;
        detail::Sleepers sleepers;
    };

    std::shared_ptr<State> state = std::make_shared<State>();
};

} // namespace engine
