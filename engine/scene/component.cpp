/*
 * Carries a component from creation to its end and keeps its hooks in step with its activity.
 * Setters only change a flag and then call `Refresh`, which compares the activity with what was
 * last told. The scene hears of a change before the hook does, and removal detaches the component
 * only after its hooks and routines have ended.
 */
#include "engine/scene/component.h"

#include "engine/app/world.h"
#include "engine/base/log.h"
#include "engine/scene/one_of_a_kind.h"
#include "engine/scene/scene.h"
#include "engine/scene/view.h"

namespace engine {

bool Component::IsActive() const
{
    return enabled && !removed && owner && owner->IsActive();
}

void Component::SetEnabled(bool nowEnabled)
{
    enabled = nowEnabled;
    Refresh();
}

void Component::Remove()
{
    // With `removed` set first, a second call from a hook returns here, and `Refresh` finds the
    // component inactive.
    if (!IsAlive() || std::exchange(removed, true))
        return;
    Refresh();
    End();
    Service<Scene>().Bury(owner->Detach(*this));
}

void Component::Create()
{
    if (!IsAlive() || created)
        return;
    if (auto* single = dynamic_cast<OneOfAKind*>(this); single && !single->TakeItsPlace())
        return owner->Destroy();
    created = true;
    Call(&Component::OnCreated);
}

void Component::Refresh()
{
    if (!created || toldActive == IsActive())
        return;
    // Flipped before the hook runs, so that a hook which changes the activity again gets a correct
    // nested `Refresh`.
    toldActive = !toldActive;
    if (toldActive) {
        Service<Scene>().Enrol(*this);
        Call(&Component::OnActivated);
    } else {
        Service<Scene>().Withdraw(*this);
        StopRoutines(EndsOn::Deactivation);
        Call(&Component::OnDeactivated);
    }
}

void Component::End()
{
    // Twice: scope guards still find everything alive, and what they start ends too.
    StopRoutines(EndsOn::Destruction);
    MarkDead();
    StopRoutines(EndsOn::Destruction);
}

void Component::Decline(Hook hook)
{
    ticks[static_cast<size_t>(hook)].declined = true;
    Service<Scene>().Withdraw(*this, hook);
}

void Component::LogHookFailure(const std::exception& error) const
{
    LogError("{} of {}: {}", TypeName(typeid(*this)), owner->Path(), error.what());
}

} // namespace engine
