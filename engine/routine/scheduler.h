#pragma once

#include "engine/routine/routine.h"

#include <array>
#include <map>

namespace engine {

/// A started routine: its outermost coroutine, the innermost one that waits, and what that waits for.
struct Fiber : std::enable_shared_from_this<Fiber> {
    Routine root;
    std::coroutine_handle<> waiter;
    const std::function<bool()>* condition = nullptr;

    std::string callName; ///< Only a delayed call has one.
    Step ownStep;
    EndsOn endsOn;

    Step lane; ///< Differs from its own step during a wait on another clock.
    size_t seat = 0;
    bool isTimed = false;
    Ticks wantedAt = 0;
    std::optional<Ticks> overdue; ///< During a step that a timed wait led to: by how much that wait was overrun.
    std::optional<Ticks> pausedWithLeft;
    bool stepping = false;
    bool ended = false;
};

/// Gives the routines of one World their turns, in the order in which they were started.
class Scheduler {
public:
    /// Makes the routine known, without taking its first step; gives none if its owner cannot have it.
    std::shared_ptr<Fiber> Enlist(Routine routine, const RoutineOptions& options);
    void Resume(Fiber& fiber);
    void Stop(Fiber& fiber);
    void StopAll();
    void SetPaused(Fiber& fiber, bool paused);

    void Sleep(Fiber& fiber, Ticks length, Step lane);
    void SleepUntilWoken(Fiber& fiber);
    void Wake(Fiber& fiber);

    void Run(Step lane);

    /// One line a routine: its name and what it waits for.
    std::vector<std::string> Describe() const;

    std::map<std::string, RoutineGroup, std::less<>> tags;

private:
    /// Due times stand apart from the fibers, so that a turn in which nothing is due reads nothing else.
    struct Lane {
        std::vector<Ticks> due;
        std::vector<std::shared_ptr<Fiber>> fibers;
        size_t gaps = 0;
        Ticks lastTurn = 0;
    };

    Lane& LaneOf(Step step) { return lanes[static_cast<size_t>(step)]; }
    Ticks& DueOf(const Fiber& fiber) { return LaneOf(fiber.lane).due[fiber.seat]; }
    void Seat(std::shared_ptr<Fiber> fiber, Step lane);
    std::shared_ptr<Fiber> Unseat(Fiber& fiber);
    bool Holds(Fiber& fiber);
    void Finish(Fiber& fiber);
    static void CloseGaps(Lane& lane);

    std::array<Lane, static_cast<size_t>(Step::Tweens) + 1> lanes;
};

} // namespace engine
