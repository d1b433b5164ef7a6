/*
 * Starts routines and keeps track of them for their owners and groups, while the scheduler holds
 * the fibers and gives them their turns. Each start ends up in `Launch`, which enlists the
 * routine, lets the caller mark or record its fiber, and then takes the first step. Handles hold
 * weak pointers, so owners and groups do not keep a fiber alive, and `IsRunning` has to be checked
 * before the pointer is followed.
 */
#include "engine/routine/routine.h"

#include "engine/app/world.h"
#include "engine/routine/scheduler.h"

#include <algorithm>

namespace engine {
namespace {

/// `prepare` sees the routine before its first step, which may already want to stop it.
RoutineHandle Launch(Routine routine, const RoutineOptions& options, auto prepare)
{
    Scheduler& scheduler = Service<Scheduler>();
    const std::shared_ptr<Fiber> fiber = scheduler.Enlist(std::move(routine), options);
    // `Enlist` refuses with null when the owner cannot take the routine; the handle is then empty
    // and counts as ended.
    if (fiber) {
        prepare(*fiber);
        scheduler.Resume(*fiber);
    }
    return RoutineHandle(fiber);
}

bool AnyRunning(const std::vector<RoutineHandle>& routines)
{
    return std::ranges::any_of(routines, &RoutineHandle::IsRunning);
}

// Waiting and work share one fiber, so stopping it while it waits also drops the routine that has
// not begun.
Routine Queued(Until turn, Routine routine)
{
    co_await turn;
    co_await routine;
}

} // namespace

bool RoutineHandle::IsRunning() const
{
    const auto running = fiber.lock();
    // A fiber stopped in the middle of its step is marked as ended but exists until that step is
    // over.
    return running && !running->ended;
}

void RoutineHandle::Stop() const
{
    if (IsRunning())
        Service<Scheduler>().Stop(*fiber.lock());
}

void RoutineHandle::SetPaused(bool paused) const
{
    if (IsRunning())
        Service<Scheduler>().SetPaused(*fiber.lock(), paused);
}

Until RoutineHandle::Finished() const
{
    return Until([routine = *this] { return !routine.IsRunning(); });
}

RoutineHandle StartRoutine(Routine routine, RoutineOptions options)
{
    return Launch(std::move(routine), options, [](Fiber&) {});
}

RoutineHandle RoutineOwner::Start(Routine routine, Step step, EndsOn endsOn)
{
    return StartRoutine(std::move(routine), {this, step, endsOn});
}

void RoutineOwner::CallLater(std::string name, double seconds, std::function<void()> call, Step step)
{
    Launch(Call(seconds, std::nullopt, std::move(call)), {this, step}, [&](Fiber& f) { f.callName = std::move(name); });
}

void RoutineOwner::CallRepeatedly(std::string name, double firstSeconds, double periodSeconds,
                                  std::function<void()> call, Step step)
{
    Launch(Call(firstSeconds, periodSeconds, std::move(call)), {this, step},
           [&](Fiber& fiber) { fiber.callName = std::move(name); });
}

// With 2 and 0.5 it waits 2 s, calls, and then waits 0.5 s before each further call; without a
// period it ends after the first. The arguments are held by value in the coroutine's frame, so
// they last across the waits.
Routine RoutineOwner::Call(double firstSeconds, std::optional<double> periodSeconds, std::function<void()> call)
{
    co_await Seconds(firstSeconds);
    call();
    while (periodSeconds) {
        co_await Seconds(*periodSeconds);
        call();
    }
}

void RoutineOwner::CancelCalls(std::string_view name)
{
    StopThose([&](const Fiber& fiber) { return fiber.callName == name; });
}

bool RoutineOwner::IsCallPending(std::string_view name) const
{
    return std::ranges::any_of(routines, [&](const RoutineHandle& routine) {
        return routine.IsRunning() && routine.fiber.lock()->callName == name;
    });
}

void RoutineOwner::StopRoutines(EndsOn occasion)
{
    StopThose([&](const Fiber& fiber) { return occasion == EndsOn::Destruction || fiber.endsOn == occasion; });
}

void RoutineOwner::StopThose(const std::function<bool(const Fiber&)>& isMeant)
{
    // A copy, because the scope guards of those we stop may start others.
    for (const RoutineHandle& routine : std::vector(routines))
        if (routine.IsRunning() && isMeant(*routine.fiber.lock()))
            routine.Stop();
}

RoutineHandle RoutineGroup::StartBeside(Routine routine, Options options)
{
    std::erase_if(members, std::not_fn(&RoutineHandle::IsRunning));
    return Launch(std::move(routine), options.value_or(defaults),
                  [this](Fiber& fiber) { members.emplace_back(fiber.weak_from_this()); });
}

RoutineHandle RoutineGroup::Restart(Routine routine, Options options)
{
    Stop();
    return StartBeside(std::move(routine), options);
}

RoutineHandle RoutineGroup::StartUnlessRunning(Routine routine, Options options)
{
    const auto running = std::ranges::find_if(members, &RoutineHandle::IsRunning);
    return running != members.end() ? *running : StartBeside(std::move(routine), options);
}

RoutineHandle RoutineGroup::Enqueue(Routine routine, Options options)
{
    // `Finished` copies the members before the new one joins them, so it does not wait for itself.
    // If A runs, B waits for A, and a C enqueued next waits for A and B.
    return StartBeside(IsRunning() ? Queued(Finished(), std::move(routine)) : std::move(routine), options);
}

bool RoutineGroup::IsRunning() const
{
    return AnyRunning(members);
}

void RoutineGroup::Stop()
{
    // The list is emptied first: a scope guard that starts a routine in this group adds to the new
    // list, and that routine neither disturbs the loop nor is stopped by it.
    for (const RoutineHandle& member : std::exchange(members, {}))
        member.Stop();
}

void RoutineGroup::SetPaused(bool paused)
{
    for (const RoutineHandle& member : members)
        member.SetPaused(paused);
}

Until RoutineGroup::Finished() const
{
    return Until([routines = members] { return !AnyRunning(routines); });
}

RoutineGroup& Tagged(std::string_view tag)
{
    return Service<Scheduler>().tags.try_emplace(std::string(tag)).first->second;
}

} // namespace engine
