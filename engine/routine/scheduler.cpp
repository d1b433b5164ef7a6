/*
 * Gives fibers their turns, lane by lane. A lane keeps fibers and their due times in two vectors
 * that share an index, the fiber's `seat`. `Run` steps those whose time has come through `Resume`,
 * and `Sleep` or `SleepUntilWoken` sets when the next turn is due. Fibers can be stopped, started
 * or moved to another lane during a turn, so leaving only empties a seat, and the lane's next
 * `Run` closes the gaps before it begins.
 */
#include "engine/routine/scheduler.h"

#include "engine/app/world.h"
#include "engine/base/log.h"

namespace engine {
namespace {

constexpr Ticks Never = std::numeric_limits<Ticks>::max();

/// The time of the lane's running or latest turn.
Ticks TurnTime(Step lane)
{
    const Clock& clock = Time();
    return lane == Step::RealTime ? clock.real : lane == Step::Physics ? clock.physics : clock.game;
}

/// The time from which a wait counts that follows no other.
Ticks StartTime(Step lane)
{
    return lane == Step::RealTime ? Time().real : Time().Now();
}

} // namespace

std::shared_ptr<Fiber> Scheduler::Enlist(Routine routine, const RoutineOptions& options)
{
    RoutineOwner* const owner = options.owner;
    if (owner && (!owner->IsAlive() || (options.endsOn == EndsOn::Deactivation && !owner->IsActive())))
        return nullptr;

    auto fiber = std::make_shared<Fiber>();
    routine.frame.promise().fiber = fiber.get();
    fiber->waiter = routine.frame;
    fiber->root = std::move(routine);
    fiber->ownStep = options.step;
    fiber->endsOn = options.endsOn;
    // A new seat is due `Never`, so `Run` passes it by until a wait sets a time; the first step
    // must come from whoever enlisted it.
    Seat(fiber, options.step);
    if (owner) {
        std::erase_if(owner->routines, std::not_fn(&RoutineHandle::IsRunning));
        owner->routines.emplace_back(fiber);
    }
    return fiber;
}

void Scheduler::Resume(Fiber& fiber)
{
    fiber.condition = nullptr;
    // While this is set, `Stop` only marks the fiber as ended, since a running frame must not be
    // destroyed; the check at the end then finishes it.
    fiber.stepping = true;
    fiber.waiter.resume();
    fiber.stepping = false;
    fiber.overdue.reset();

    if (fiber.root.frame.done())
        LogFailureOf([&] { fiber.root.await_resume(); }, [&] { return fmt::format("routine {}", fiber.root.Name()); });
    if (fiber.ended || fiber.root.frame.done())
        Finish(fiber);
}

void Scheduler::Stop(Fiber& fiber)
{
    if (!std::exchange(fiber.ended, true) && !fiber.stepping)
        Finish(fiber);
}

void Scheduler::Finish(Fiber& fiber)
{
    fiber.ended = true;
    // The lane may hold the last strong pointer, so `kept` keeps the fiber alive while clearing
    // `root` destroys the frame and runs its scope guards.
    const std::shared_ptr<Fiber> kept = Unseat(fiber);
    fiber.root = {};
}

void Scheduler::StopAll()
{
    for (Lane& lane : lanes)
        for (size_t i = 0; i < lane.fibers.size(); ++i)
            if (lane.fibers[i])
                Stop(*lane.fibers[i]);
}

void Scheduler::SetPaused(Fiber& fiber, bool paused)
{
    if (paused == fiber.pausedWithLeft.has_value())
        return;
    Ticks& due = DueOf(fiber);
    if (paused) {
        // Due at 1300 and paused at 1000 leaves 300; continued at 5000 it is due at 5300. `Never`
        // is carried over as it is, since arithmetic would turn it into a real time.
        fiber.pausedWithLeft = due == Never ? Never : due - TurnTime(fiber.lane);
        due = Never;
    } else {
        const Ticks left = *std::exchange(fiber.pausedWithLeft, std::nullopt);
        due = left == Never ? Never : TurnTime(fiber.lane) + left;
    }
}

void Scheduler::Sleep(Fiber& fiber, Ticks length, Step lane)
{
    // A wait that follows another in the same lane counts from when that one should have ended:
    // wanted at 100 and run at 103, a further 10 ends at 110, not 113. Lanes can go by different
    // clocks, so a change of lane starts afresh.
    const bool chained = fiber.overdue && fiber.lane == lane;
    if (fiber.lane != lane)
        Seat(Unseat(fiber), lane);

    const Ticks now = TurnTime(lane);
    const Ticks from = chained ? now - *fiber.overdue : StartTime(lane);
    fiber.isTimed = length > 0;
    fiber.wantedAt = from + length;
    const Ticks due = std::max(fiber.wantedAt, now + 1);
    if (fiber.pausedWithLeft)
        fiber.pausedWithLeft = due - now;
    DueOf(fiber) = fiber.pausedWithLeft ? Never : due;
}

void Scheduler::SleepUntilWoken(Fiber& fiber)
{
    DueOf(fiber) = Never;
    if (fiber.pausedWithLeft)
        fiber.pausedWithLeft = Never;
}

void Scheduler::Wake(Fiber& fiber)
{
    if (fiber.pausedWithLeft)
        Sleep(fiber, 0, fiber.ownStep);
    else
        Resume(fiber);
}

void Scheduler::Run(Step step)
{
    Lane& lane = LaneOf(step);
    CloseGaps(lane);
    const Ticks now = TurnTime(step);
    // With turns at 16, 32 and 48 and waits of 10 from 0 on, a fiber is late by 6, 12 and then 18,
    // which is cut to 16.
    const Ticks sinceLastTurn = now - std::exchange(lane.lastTurn, now);

    for (size_t i = 0, count = lane.due.size(); i < count; ++i) {
        if (lane.due[i] > now)
            continue;
        const std::shared_ptr<Fiber> fiber = lane.fibers[i];
        if (fiber->condition && !Holds(*fiber))
            continue;
        // Waits shorter than a turn fall behind; they must not eat into a long one that follows.
        if (fiber->isTimed)
            fiber->overdue = std::min(now - fiber->wantedAt, sinceLastTurn);
        Resume(*fiber);
    }
}

bool Scheduler::Holds(Fiber& fiber)
{
    bool holds = false;
    bool answered = false;
    fiber.stepping = true;
    LogFailureOf([&] { holds = (*fiber.condition)(), answered = true; },
                 [&] { return fmt::format("what routine {} waits for", fiber.root.Name()); });
    fiber.stepping = false;
    // A condition that throws ends its routine, as does one that stopped it while being asked.
    if (fiber.ended || !answered)
        Finish(fiber);
    return holds && !fiber.ended;
}

void Scheduler::Seat(std::shared_ptr<Fiber> fiber, Step step)
{
    Lane& lane = LaneOf(step);
    fiber->lane = step;
    fiber->seat = lane.fibers.size();
    lane.fibers.push_back(std::move(fiber));
    lane.due.push_back(Never);
}

std::shared_ptr<Fiber> Scheduler::Unseat(Fiber& fiber)
{
    Lane& lane = LaneOf(fiber.lane);
    ++lane.gaps;
    lane.due[fiber.seat] = Never;
    return std::move(lane.fibers[fiber.seat]);
}

void Scheduler::CloseGaps(Lane& lane)
{
    if (std::exchange(lane.gaps, 0) == 0)
        return;
    size_t kept = 0;
    for (size_t i = 0; i < lane.fibers.size(); ++i) {
        if (!lane.fibers[i])
            continue;
        lane.fibers[i]->seat = kept;
        lane.due[kept] = lane.due[i];
        // With seats A, empty, C, C moves to seat 1; the order of turns stays.
        lane.fibers[kept++].swap(lane.fibers[i]);
    }
    lane.fibers.resize(kept);
    lane.due.resize(kept);
}

std::vector<std::string> Scheduler::Describe() const
{
    std::vector<std::string> lines;
    for (const Lane& lane : lanes) {
        for (const auto& fiber : lane.fibers) {
            if (!fiber)
                continue;
            const Ticks due = lane.due[fiber->seat];
            // The pause is asked about first, because it sets `due` to `Never` and would otherwise
            // pass for waiting for an answer.
            const std::string waitsFor = fiber->pausedWithLeft ? "the end of its pause"
                                         : fiber->condition    ? "a condition"
                                         : due == Never        ? "an answer"
                                         : !fiber->isTimed
                                             ? "its next turn"
                                             : fmt::format("{:.2f} s", ToSeconds(due - TurnTime(fiber->lane)));
            lines.push_back(fmt::format("{} waits for {}",
                                        fiber->callName.empty() ? fiber->root.Name() : fiber->callName, waitsFor));
        }
    }
    return lines;
}

} // namespace engine
