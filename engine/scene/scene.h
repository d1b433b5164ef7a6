#pragma once

#include "engine/app/event.h"
#include "engine/scene/object.h"

namespace engine {

/// All objects of one World. Searches start at `Root()`: `Service<Scene>().Root().Find<Camera>(Search::ActiveOnly)`.
class Scene {
public:
    Scene();

    /// The unnamed parent of the objects at the top.
    Object& Root() { return root; }

    /// Destroys all that does not survive scene loads, then makes a copy of the template of this name.
    void Load(std::string name);
    const std::string& LoadedName() const { return loadedName; }
    double SecondsSinceLoad() const;

    /// Objects have just become inactive; none of their components has been told yet.
    Event<> onHiding;
    /// Another scene is about to be loaded.
    Event<> onUnloading;

private:
    friend class Component;
    friend class Object;
    friend class World;

    void Enrol(Component& component);
    void Withdraw(Component& component);
    void Withdraw(Component& component, Hook hook);
    void StartNewComponents();
    void Run(Hook hook);

    void TellPaused(bool paused);
    void TellFocus(bool focused);
    void TellQuit();
    void TellActive(const auto& hook, auto... args);

    void Bury(std::unique_ptr<Object> object);
    void Bury(std::unique_ptr<Component> component);
    void FreeDestroyed();
    void DeactivateAll();
    void DestroyAll();
    /// Newest first, and safe to go through while they move or die.
    std::vector<Object*> TopObjects() const;

    Object root;
    Roster<Component> unstarted;
    std::array<Roster<Component>, 3> ticking;
    std::vector<std::unique_ptr<Object>> destroyedObjects;
    std::vector<std::unique_ptr<Component>> removedComponents;
    std::string loadedName;
    Ticks loadedAt = 0;
};

} // namespace engine
