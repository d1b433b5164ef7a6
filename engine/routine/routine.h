#pragma once

#include "engine/app/ref.h"
#include "engine/app/scope_guard.h"
#include "engine/routine/waits.h"

#include <string>

namespace engine {

class RoutineOwner;

enum class EndsOn { Destruction, Deactivation };

struct RoutineOptions {
    RoutineOwner* owner = nullptr; ///< Without one the routine lasts as long as the World.
    Step step = Step::Frame;
    EndsOn endsOn = EndsOn::Destruction;
};

/// A started routine. Dropping the handle leaves it running; everything here is harmless once it has ended.
class RoutineHandle {
public:
    RoutineHandle() = default;
    explicit RoutineHandle(std::weak_ptr<Fiber> fiber) : fiber(std::move(fiber)) {}

    bool IsRunning() const;
    /// Its scope guards run inside this call. A routine that is in the middle of a step finishes that step first.
    void Stop() const;
    /// A paused routine takes no turns, and the time it waits for stands still.
    void SetPaused(bool paused) const;
    /// Also over when the routine was stopped.
    Until Finished() const;

private:
    friend class RoutineOwner;

    std::weak_ptr<Fiber> fiber;
};

/// Takes the routine's first step inside the call. An exception ends that routine alone and is logged.
RoutineHandle StartRoutine(Routine routine, RoutineOptions options = {});

/// Something whose routines and delayed calls end with it: every component, and any service that wants to.
class RoutineOwner : public Mortal {
public:
    RoutineHandle Start(Routine routine, Step step = Step::Frame, EndsOn endsOn = EndsOn::Destruction);

    /// Several calls of one name may be pending. They also come while the owner is inactive.
    void CallLater(std::string name, double seconds, std::function<void()> call, Step step = Step::DelayedCalls);
    void CallRepeatedly(std::string name, double firstSeconds, double periodSeconds, std::function<void()> call,
                        Step step = Step::DelayedCalls);
    void CancelCalls(std::string_view name);
    bool IsCallPending(std::string_view name) const;

protected:
    ~RoutineOwner() { StopRoutines(EndsOn::Destruction); }

    /// Destruction stops all of them.
    void StopRoutines(EndsOn occasion);

private:
    friend class Scheduler;

    /// A routine that would end on deactivation is not started while its owner is inactive.
    virtual bool IsActive() const { return true; }
    void StopThose(const std::function<bool(const Fiber&)>& isMeant);
    static Routine Call(double firstSeconds, std::optional<double> periodSeconds, std::function<void()> call);

    std::vector<RoutineHandle> routines;
};

/// Routines that are started, stopped and waited for together: a member of a component, or a tag (see `Tagged`).
/// Every start takes the group's options unless it brings its own.
class RoutineGroup {
public:
    using Options = std::optional<RoutineOptions>;

    explicit RoutineGroup(RoutineOwner* owner = nullptr, Step step = Step::Frame, EndsOn endsOn = EndsOn::Destruction)
        : defaults{owner, step, endsOn}
    {}
    RoutineGroup(const RoutineGroup&) = delete;
    ~RoutineGroup() { Stop(); }

    RoutineHandle StartBeside(Routine routine, Options options = {});
    /// Stops those that run, then starts.
    RoutineHandle Restart(Routine routine, Options options = {});
    /// Drops the new routine if one runs, and then gives that one.
    RoutineHandle StartUnlessRunning(Routine routine, Options options = {});
    /// Takes its first step when all that came before it have ended.
    RoutineHandle Enqueue(Routine routine, Options options = {});

    bool IsRunning() const;
    void Stop();
    void SetPaused(bool paused);
    /// Over when those that run now have ended.
    Until Finished() const;

private:
    RoutineOptions defaults;
    std::vector<RoutineHandle> members;
};

/// The group that the whole game knows by this tag: `Tagged("auto_mode").Restart(Hunt(), {{this, Step::Physics}})`.
RoutineGroup& Tagged(std::string_view tag);

} // namespace engine
