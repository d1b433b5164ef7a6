#pragma once

#include "engine/app/log.h"
#include "engine/app/world.h"
#include "engine/scene/one_of_a_kind.h"
#include "engine/scene/scene.h"
#include "game/game.h"

namespace game {

enum class Lifetime { Run, Scene };

/// A manager of which each World has one: the first access finds the copy in the scene, or makes it.
template <class T, Lifetime lifetime>
class Manager : public Component, public OneOfAKind {
public:
    /// Every hook may use it, also while the World ends: no manager is freed before the last `OnDestroyed` has run.
    /// Only a destructor must ask `Existing`.
    static T* Instance()
    {
        if (T* living = Existing(); living || !World::Exists())
            return living;

        const Held& held = Service<Held>();
        const bool isEnding = World::Current().IsTearingDown();
        if (!held.manager.WasDestroyed() || (lifetime == Lifetime::Scene && !isEnding))
            return FindOrMake();
        if (isEnding)
            return held.unfreed.lock().get();
        // A new one would be empty, and an empty player must never be saved.
        LogError("{} was destroyed, and does not come back", TypeName(typeid(T)));
        return nullptr;
    }

    /// The manager if it has been asked for before and still lives; never makes one.
    static T* Existing() { return World::Exists() ? Service<Held>().manager.Get() : nullptr; }

private:
    struct Held {
        Ref<T> manager;
        std::weak_ptr<T> unfreed;
    };

    static T* FindOrMake()
    {
        if (T* placed = Service<Scene>().Root().template Find<T>(Search::ActiveOnly)) {
            placed->Hold();
            return placed;
        }
        // Held before it is added, because its first hooks may already ask for it.
        auto made = std::make_unique<T>();
        made->Hold();
        return static_cast<T*>(&Object::Create("(singleton) " + TypeName(typeid(T))).Add(std::move(made)));
    }

    void Hold()
    {
        presence = {static_cast<T*>(this), [](T*) {}};
        Service<Held>() = {presence.get(), presence};
    }

    bool TakeItsPlace() final
    {
        if (lifetime == Lifetime::Scene)
            return true;
        if (const Ref<T>& first = Service<Held>().manager; first.WasDestroyed() || (first && first.Get() != this))
            return false;
        Hold();
        Owner().SurviveSceneLoads();
        return true;
    }

    std::shared_ptr<T> presence; ///< Owns nothing; it ends when the manager is freed.
};

/// Lives for the whole run. A second copy removes itself.
template <class T>
using Singletons = Manager<T, Lifetime::Run>;

/// Ends with its scene; the next scene finds or makes its own.
template <class T>
using BelongSingletons = Manager<T, Lifetime::Scene>;

} // namespace game
