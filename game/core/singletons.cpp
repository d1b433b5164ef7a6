/*
 * Finds, makes and remembers the managers of each World, in one slot for each kind. `InstanceOf`
 * returns the living one or goes to `FindOrMake`, which prefers a copy placed in the scene and
 * fills the slot through `Hold`. A run-long manager claims its slot in `TakeItsPlace`, where a
 * second copy is turned away.
 */
#include "game/core/singletons.h"

#include <atomic>
#include <deque>

namespace game {
namespace {

struct Held {
    Ref<ManagerBase> manager;
    std::weak_ptr<ManagerBase> unfreed;
};

/// One World's managers, by the index of their kind.
struct HeldManagers {
    // A deque, because growing it at the end leaves references to earlier slots valid.
    std::deque<Held> byKind;
};

Held& HeldAt(size_t index)
{
    std::deque<Held>& byKind = Service<HeldManagers>().byKind;
    if (index >= byKind.size())
        byKind.resize(index + 1);
    return byKind[index];
}

} // namespace

size_t ManagerBase::NewKindIndex()
{
    static std::atomic<size_t> kinds = 0;
    return kinds++;
}

ManagerBase* ManagerBase::ExistingOf(const Kind& kind)
{
    return World::Exists() ? HeldAt(kind.index).manager.Get() : nullptr;
}

ManagerBase* ManagerBase::InstanceOf(const Kind& kind)
{
    if (ManagerBase* living = ExistingOf(kind); living || !World::Exists())
        return living;

    const Held& held = HeldAt(kind.index);
    const bool isEnding = World::Current().IsTearingDown();
    // A slot never filled is filled even while the World ends; a destroyed manager gets a
    // successor only if it belongs to a scene and the World goes on.
    if (!held.manager.WasDestroyed() || (kind.lifetime == Lifetime::Scene && !isEnding))
        return FindOrMake(kind);
    // Destroyed but not yet freed, it can still serve the last hooks.
    if (isEnding)
        return held.unfreed.lock().get();
    // A new one would be empty, and an empty player must never be saved.
    LogError("{} was destroyed, and does not come back", TypeName(kind.type));
    return nullptr;
}

ManagerBase* ManagerBase::FindOrMake(const Kind& kind)
{
    for (ManagerBase* placed : Service<Scene>().Root().FindAll<ManagerBase>(Search::ActiveOnly)) {
        if (&placed->kind == &kind) {
            placed->Hold("found in the scene");
            return placed;
        }
    }
    // Held before it is added, because its first hooks may already ask for it.
    ManagerBase* made = kind.make();
    made->Hold("made");
    Object::Create("(singleton) " + TypeName(kind.type)).Add(std::unique_ptr<Component>(made));
    return made;
}

void ManagerBase::Hold(std::string_view origin)
{
    if (kind.debugThis && HeldAt(kind.index).manager.Get() != this)
        LogInfo("{} was {}", TypeName(kind.type), origin);
    presence = {this, [](ManagerBase*) {}};
    HeldAt(kind.index) = {this, presence};
}

bool ManagerBase::TakeItsPlace()
{
    if (kind.lifetime == Lifetime::Scene)
        return true;
    const Ref<ManagerBase>& first = HeldAt(kind.index).manager;
    // `FindOrMake` may have held this very copy already; it then passes and is held again.
    if (first.WasDestroyed() || (first && first.Get() != this))
        return false;
    Hold("found in the scene");
    Owner().SurviveSceneLoads();
    return true;
}

} // namespace game
