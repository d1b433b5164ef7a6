#pragma once

#include "engine/app/world.h"
#include "engine/scene/scene.h"
#include "game/game.h"

namespace game {

enum class Lifetime { Run, Scene };

/// A manager of which each World has one: the first access finds the active copy in the scene, or makes it.
template <class T, Lifetime lifetime>
class Manager : public Component {
public:
    /// None once the World is ending, unless the manager is still there.
    static T* Instance()
    {
        if (T* held = Existing(); held || !World::Exists() || World::Current().IsTearingDown())
            return held;

        T* manager = Service<Scene>().Root().template Find<T>(Search::ActiveOnly);
        if (manager) {
            Hold(*manager, manager->Owner());
            return manager;
        }
        // Held before it is added, because its first hooks may already ask for it.
        auto made = std::make_unique<T>();
        manager = made.get();
        Object& object = Object::Create("(singleton) " + TypeName(typeid(T)));
        Hold(*manager, object);
        object.Add(std::move(made));
        return manager;
    }

    /// The manager if it has been asked for before and still lives; never makes one.
    static T* Existing() { return World::Exists() ? Service<Held>().manager.Get() : nullptr; }

private:
    struct Held {
        Ref<T> manager;
    };

    static void Hold(T& manager, Object& object)
    {
        Service<Held>().manager = manager;
        if (lifetime == Lifetime::Run)
            object.SurviveSceneLoads();
    }
};

/// Lives for the whole run.
template <class T>
using Singletons = Manager<T, Lifetime::Run>;

/// Ends with its scene; the next scene finds or makes its own.
template <class T>
using BelongSingletons = Manager<T, Lifetime::Scene>;

} // namespace game
