/*
 * Takes the objects of a world through their life: loading, starting, ticking and destruction. A
 * component waits in the `unstarted` roster until `StartNewComponents` moves it to the ticking
 * rosters, which `Run` goes through hook by hook. What is destroyed or removed is first buried in
 * two lists, and `FreeDestroyed` calls the last hooks before it releases the memory.
 */
#include "engine/scene/scene.h"

#include "engine/app/world.h"
#include "engine/scene/template.h"

namespace engine {

Scene::Scene()
{
    // The root has no parent to take its state from, so both flags are set directly.
    root.activeSelf = true;
    root.activeInHierarchy = true;
}

void Scene::Load(std::string name)
{
    onUnloading();
    // All are hidden before any is destroyed, so that hooks still find each other, and what they make goes too.
    for (Object* object : TopObjects())
        if (!object->survivesSceneLoads)
            object->SetActive(false);
    for (Object* object : TopObjects())
        if (!object->survivesSceneLoads)
            object->Destroy();
    // Set before the copy is made, so that hooks of the new objects already read the new name and
    // time.
    loadedName = std::move(name);
    loadedAt = Time().game;
    Instantiate(loadedName);
}

double Scene::SecondsSinceLoad() const
{
    return ToSeconds(Time().game - loadedAt);
}

void Scene::Enrol(Component& component)
{
    // Ticks have to wait until the component has started; `StartNewComponents` enrols it a second
    // time for them.
    if (!component.started)
        return unstarted.Add(component, component.startSeat);
    for (size_t hook = 0; hook < ticking.size(); ++hook)
        if (!component.ticks[hook].declined)
            ticking[hook].Add(component, component.ticks[hook].seat);
}

void Scene::Withdraw(Component& component)
{
    unstarted.Remove(component.startSeat);
    for (const Hook hook : {Hook::PhysicsTick, Hook::Tick, Hook::LateTick})
        Withdraw(component, hook);
}

void Scene::Withdraw(Component& component, Hook hook)
{
    const auto index = static_cast<size_t>(hook);
    ticking[index].Remove(component.ticks[index].seat);
}

void Scene::StartNewComponents()
{
    // An `OnStarted` may add further components, so this repeats until none is waiting. `started`
    // must be set before `Enrol`, which would otherwise put the component back among the
    // unstarted.
    while (unstarted.Size() > 0) {
        unstarted.ForEach([this](Component& component) {
            unstarted.Remove(component.startSeat);
            component.started = true;
            Enrol(component);
            component.Call(&Component::OnStarted);
        });
    }
}

void Scene::Run(Hook hook)
{
    // In the order of the values of `Hook`, as the same index picks the roster and the method.
    constexpr std::array Hooks{&Component::PhysicsTick, &Component::Tick, &Component::LateTick};
    const auto index = static_cast<size_t>(hook);
    ticking[index].ForEach([&](Component& component) { component.Call(Hooks[index]); });
}

void Scene::TellActive(const auto& hook, auto... args)
{
    for (Component* component : root.ComponentsBelow(Search::ActiveOnly))
        if (component->IsActive())
            component->Call(hook, args...);
}

void Scene::TellPaused(bool paused)
{
    TellActive(&Component::OnPaused, paused);
}

void Scene::TellFocus(bool focused)
{
    TellActive(&Component::OnFocus, focused);
}

void Scene::TellQuit()
{
    TellActive(&Component::OnQuit);
}

void Scene::Bury(std::unique_ptr<Object> object)
{
    destroyedObjects.push_back(std::move(object));
}

void Scene::Bury(std::unique_ptr<Component> component)
{
    removedComponents.push_back(std::move(component));
}

void Scene::FreeDestroyed()
{
    // The hooks may destroy more; nothing is freed before all of them have run.
    size_t toldComponents = 0;
    // Indices rather than iterators, because the hooks may lengthen both lists. Removed components
    // are told first, and each turn looks for new ones before it goes on to the next object.
    size_t toldObjects = 0;
    while (toldComponents < removedComponents.size() || toldObjects < destroyedObjects.size()) {
        std::vector<Component*> next;
        if (toldComponents < removedComponents.size()) {
            next = {removedComponents[toldComponents++].get()};
        } else {
            Object& object = *destroyedObjects[toldObjects++];
            object.End(); // Again, for what was added to it after its end.
            next = object.ComponentsBelow(Search::IncludeInactive);
        }
        for (Component* component : next)
            if (component->created)
                component->Call(&Component::OnDestroyed);
    }
    // Destructors may destroy more too, which then waits for the next time.
    const auto objects = std::exchange(destroyedObjects, {});
    // Declared after `objects`, so the components are freed before them.
    const auto components = std::exchange(removedComponents, {});
}

void Scene::DeactivateAll()
{
    for (Object* object : TopObjects())
        object->SetActive(false);
}

void Scene::DestroyAll()
{
    // Hooks and destructors may make or bury more, so this goes on until nothing is left.
    do {
        for (Object* object : TopObjects())
            object->Destroy();
        FreeDestroyed();
    } while (!root.children.empty() || !destroyedObjects.empty() || !removedComponents.empty());
}

std::vector<Object*> Scene::TopObjects() const
{
    std::vector<Object*> objects;
    for (const auto& object : root.children)
        objects.push_back(object.get());
    std::ranges::reverse(objects);
    return objects;
}

} // namespace engine
