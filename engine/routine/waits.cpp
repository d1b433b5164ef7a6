/*
 * Each wait stores the handle of the innermost coroutine in its fiber before putting the fiber to
 * sleep, so that the scheduler knows what to resume.
 */
#include "engine/routine/waits.h"

#include "engine/app/world.h"
#include "engine/routine/scheduler.h"

namespace engine {

void TimedWait::Suspend(Fiber& fiber, std::coroutine_handle<> waiter) const
{
    fiber.waiter = waiter;
    Service<Scheduler>().Sleep(fiber, length, step.value_or(fiber.ownStep));
}

void Until::Suspend(Fiber& fiber, std::coroutine_handle<> waiter) const
{
    fiber.waiter = waiter;
    fiber.condition = &holds;
    Service<Scheduler>().Sleep(fiber, 0, fiber.ownStep);
}

void detail::Sleepers::Add(Fiber& fiber, std::coroutine_handle<> waiter)
{
    fiber.waiter = waiter;
    fibers.push_back(fiber.weak_from_this());
    Service<Scheduler>().SleepUntilWoken(fiber);
}

void detail::Sleepers::WakeAll()
{
    // The list is emptied first, as a routine that goes on inside `Wake` may add itself again.
    for (const auto& sleeper : std::exchange(fibers, {}))
        if (const auto fiber = sleeper.lock(); fiber && !fiber->ended)
            Service<Scheduler>().Wake(*fiber);
}

} // namespace engine
