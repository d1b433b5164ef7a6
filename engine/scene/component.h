#pragma once

#include "engine/app/roster.h"
#include "engine/routine/routine.h"

#include <array>

namespace engine {

class Collider;
class Object;
class ViewBinder;

/// The hooks that come again and again.
enum class Hook { PhysicsTick, Tick, LateTick };

/// Behaviour on an object. A constructor does nothing; work begins in `OnCreated`.
/// Members that a template file may set are listed with `FIELDS`, those it finds among its children with `VIEWS`.
class Component : public RoutineOwner {
public:
    virtual ~Component() = default;

    Object& Owner() const { return *owner; }

    /// Enabled, and on an object that is active in the whole hierarchy.
    bool IsActive() const final;
    bool IsEnabled() const { return enabled; }
    void SetEnabled(bool enabled);

    /// Takes this component off its object.
    void Remove();

private:
    friend class Object;
    friend class Scene;

    virtual void BindViews(ViewBinder&) {}

    /// Once, inside the call that adds it, active or not. In a copy of a template, children come before parents.
    virtual void OnCreated() {}
    /// Each time it becomes active, inside the call that shows it; parents before children.
    virtual void OnActivated() {}
    /// Once, after the first activation and whatever the opener has called, and before any of the ticking hooks.
    virtual void OnStarted() {}

    // Whoever does not override one of these is asked only once.
    virtual void PhysicsTick() { Decline(Hook::PhysicsTick); }
    virtual void Tick() { Decline(Hook::Tick); }
    virtual void LateTick() { Decline(Hook::LateTick); }

    /// Its object has got another parent, or another place among its siblings.
    virtual void OnRearranged() {}
    virtual void OnContactEnter(Collider& /*other*/) {}
    virtual void OnContactExit(Collider& /*other*/) {}
    virtual void OnPaused(bool /*paused*/) {}
    virtual void OnFocus(bool /*focused*/) {}
    virtual void OnQuit() {}

    /// Inside the call that hides or destroys it; children before parents.
    virtual void OnDeactivated() {}
    /// At the end of the frame in which it was destroyed.
    virtual void OnDestroyed() {}

    template <class... Params, class... Args>
    void Call(void (Component::*hook)(Params...), Args&&... args)
    {
        try {
            (this->*hook)(args...);
        } catch (const std::exception& error) {
            LogHookFailure(error);
        }
    }

    void LogHookFailure(const std::exception& error) const;
    void Create();
    /// Tells it, if its activity is not what it was last told.
    void Refresh();
    void End();
    void Decline(Hook hook);

    struct TickSeat {
        Seat seat;
        bool declined = false;
    };

    Object* owner = nullptr;
    std::array<TickSeat, 3> ticks;
    Seat startSeat;
    bool enabled = true;
    bool created = false;
    bool toldActive = false;
    bool started = false;
    bool removed = false;
};

} // namespace engine
