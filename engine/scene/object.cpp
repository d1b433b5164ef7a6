/*
 * Keeps the tree in which a parent owns its children and an object its components. Changes go into
 * the tree and its flags first; then `RefreshActivity` finds whose activity differs and lets those
 * components run their hooks. Hooks may change the tree again, so the loops that call them go
 * through copied lists of pointers. A destroyed subtree is ended, detached and handed to the
 * scene, in that order.
 */
#include "engine/scene/object.h"

#include "engine/app/world.h"
#include "engine/base/log.h"
#include "engine/scene/scene.h"
#include "engine/scene/view.h"

namespace engine {
namespace {

template <class T>
auto PlaceOf(const T& item, auto& list)
{
    return std::ranges::find(list, &item, &std::unique_ptr<T>::get);
}

template <class T>
std::unique_ptr<T> TakeOut(const T& item, std::vector<std::unique_ptr<T>>& list)
{
    // The item must be in the list, as its place is used unchecked.
    const auto place = PlaceOf(item, list);
    std::unique_ptr<T> taken = std::move(*place);
    list.erase(place);
    return taken;
}

} // namespace

Object& Object::Create(std::string name, Object* parent, bool active)
{
    Object& under = parent ? *parent : Service<Scene>().Root();
    Object& object = under.Adopt(std::make_unique<Object>());
    object.name = std::move(name);
    object.layer = under.layer;
    // There are no components yet, so this sets flags without running a hook.
    object.SetActive(active);
    return object;
}

void Object::Destroy()
{
    // `doomed` turns away a second call from a hook, and makes `SpreadActivity` treat the object
    // as inactive whatever its own flag says.
    if (!IsAlive() || std::exchange(doomed, true))
        return;
    RefreshActivity();
    End();
    // Detached only now, so that the hooks above could still reach the parents.
    Service<Scene>().Bury(parent->Detach(*this));
}

void Object::End()
{
    // A scope guard may still rescue a part of the subtree, as by giving a loan back to its pool.
    for (Component* component : ComponentsBelow(Search::IncludeInactive))
        if (component->Owner().IsWithin(*this))
            component->StopRoutines(EndsOn::Destruction);
    // Gathered afresh: what a guard moved out is spared, and what it added is ended too.
    for (Component* component : ComponentsBelow(Search::IncludeInactive)) {
        // A hook may destroy an object while others below it are still to be told that they were hidden.
        component->Refresh();
        component->End();
    }
    MarkSubtreeDead();
}

void Object::MarkSubtreeDead()
{
    MarkDead();
    for (const auto& child : children)
        child->MarkSubtreeDead();
}

void Object::SetActive(bool active)
{
    activeSelf = active;
    RefreshActivity();
}

void Object::RefreshActivity()
{
    // All flags change before the first hook runs, and each hook checks afresh, as hooks show and hide things too.
    std::vector<Component*> changed;
    SpreadActivity(changed);
    // The walk lists parents first, so hiding turns it round: with B below A, showing tells A then
    // B, hiding B then A.
    if (!activeInHierarchy && !changed.empty()) {
        std::ranges::reverse(changed);
        Service<Scene>().onHiding();
    }
    for (Component* component : changed)
        component->Refresh();
}

void Object::SpreadActivity(std::vector<Component*>& changed)
{
    const bool active = activeSelf && !doomed && parent && parent->activeInHierarchy;
    // Where nothing changes, the walk stops, as nothing below can change either. A child that is
    // switched off stays inactive when its parent is shown, and its subtree is not visited.
    if (std::exchange(activeInHierarchy, active) == active)
        return;
    for (const auto& component : components)
        changed.push_back(component.get());
    for (const auto& child : children)
        child->SpreadActivity(changed);
}

Component& Object::Add(std::unique_ptr<Component> newComponent)
{
    // The order matters: binding and hooks need the owner, and `OnCreated` may use the bound
    // views. `Refresh` activates nothing if the object is inactive.
    Component& component = Attach(std::move(newComponent));
    ViewBinder binder(*this);
    component.BindViews(binder);
    component.Create();
    component.Refresh();
    return component;
}

void Object::Awaken(bool active)
{
    // Separate passes, so that all views are bound before the first `OnCreated`, and all
    // components have had their turn at creation before the first activation.
    std::vector<Component*> all;
    CollectChildrenFirst(all);
    for (Component* component : all) {
        ViewBinder binder(component->Owner());
        component->BindViews(binder);
    }
    for (Component* component : all)
        component->Create();
    SetActive(active);
}

Component& Object::Attach(std::unique_ptr<Component> component)
{
    component->owner = this;
    return *components.emplace_back(std::move(component));
}

std::unique_ptr<Component> Object::Detach(Component& component)
{
    return TakeOut(component, components);
}

Object& Object::Adopt(std::unique_ptr<Object> child)
{
    child->parent = this;
    return *children.emplace_back(std::move(child));
}

std::unique_ptr<Object> Object::Detach(Object& child)
{
    child.parent = nullptr;
    return TakeOut(child, children);
}

void Object::SetParent(Object* newParent, Keep keep)
{
    Object& under = newParent ? *newParent : Service<Scene>().Root();
    if (!IsAlive() || !under.IsAlive())
        return;
    // Also true for the object itself. Such a move would make a ring that no longer hangs on the
    // root.
    if (under.IsWithin(*this))
        return LogError("{} cannot be moved into itself", Path());

    if (keep == Keep::WorldPose) {
        // The new parent's transform times `local` gives the old world transform again.
        const Affine local = under.WorldTransform().Inverse() * WorldTransform();
        // Lengths carry no sign, so a mirrored pose shows only in a negative cross product, and
        // the x scale takes the sign. The angle therefore comes from the y axis: (-1, 0) gives
        // atan2(1, 0), which is 90 degrees.
        const float mirror = Cross(local.xAxis, local.yAxis) < 0 ? -1 : 1;
        position = local.origin;
        rotation = std::atan2(-local.yAxis.x, local.yAxis.y) / Radians(1);
        scale = {local.xAxis.Length() * mirror, local.yAxis.Length()};
    }
    under.Adopt(parent->Detach(*this));
    TellRearranged();
    RefreshActivity();
}

size_t Object::SiblingIndex() const
{
    return parent ? PlaceOf(*this, parent->children) - parent->children.begin() : 0;
}

void Object::SetSiblingIndex(size_t index)
{
    if (!parent)
        return;
    auto& siblings = parent->children;
    std::unique_ptr<Object> self = TakeOut(*this, siblings);
    // The index counts the siblings without this object, and one too large means last: in A, B, C,
    // moving A to 1 gives B, A, C, and to 9 gives B, C, A.
    siblings.insert(siblings.begin() + std::min(index, siblings.size()), std::move(self));
    TellRearranged();
}

void Object::ForEachComponent(auto visit)
{
    // Copied, as a hook that adds or removes a component would upset a loop over the list itself.
    std::vector<Component*> now(components.size());
    std::ranges::transform(components, now.begin(), &std::unique_ptr<Component>::get);
    for (Component* component : now)
        if (component->IsAlive())
            visit(*component);
}

void Object::TellRearranged()
{
    ForEachComponent([](Component& component) { component.Call(&Component::OnRearranged); });
}

void Object::SurviveSceneLoads()
{
    survivesSceneLoads = true;
    if (Parent())
        SetParent(nullptr, Keep::WorldPose);
}

void Object::SetLayerOfSubtree(Layer newLayer)
{
    layer = newLayer;
    for (const auto& child : children)
        child->SetLayerOfSubtree(newLayer);
}

Object* Object::FindNamed(std::string_view path) const
{
    const size_t slash = path.find('/');
    const std::string_view first = path.substr(0, slash);
    // Searches level by level, so the least deep match wins. For "Row/Buy" the search starts again
    // below the "Row" it found, and does not come back for a deeper one.
    for (std::vector<const Object*> level{this}; !level.empty();) {
        std::vector<const Object*> below;
        Object* found = nullptr;
        for (const Object* object : level) {
            for (const auto& child : object->children) {
                if (child->name != first)
                    below.push_back(child.get());
                else if (found)
                    LogError("{}: \"{}\" could mean {} or {}", Path(), first, found->Path(), child->Path());
                else
                    found = child.get();
            }
        }
        if (found)
            return slash == path.npos ? found : found->FindNamed(path.substr(slash + 1));
        level = std::move(below);
    }
    return nullptr;
}

bool Object::IsWithin(const Object& ancestor) const
{
    return this == &ancestor || (parent && parent->IsWithin(ancestor));
}

std::string Object::Path() const
{
    // The root is left out: "Buy" in a top-level "Shop" gives "Shop/Buy".
    return Parent() ? parent->Path() + '/' + name : name;
}

Affine Object::WorldTransform() const
{
    // Worked out up the chain at each call, so moving a parent needs no update below it.
    return Parent() ? parent->WorldTransform() * LocalTransform() : LocalTransform();
}

Affine Object::DrawnTransform() const
{
    // The offset is added before the parent's transform applies, so it is measured in the parent's
    // space.
    const Affine local = Affine::Of(position + drawOffset, rotation, scale);
    return Parent() ? parent->DrawnTransform() * local : local;
}

void Object::SetWorldPosition(Vec2 point)
{
    // Below a parent that is only shifted by (10, 0), the point (12, 3) gives the position (2, 3).
    position = Parent() ? parent->WorldTransform().Inverse() * point : point;
}

void Object::TellContactEnter(Collider& other, const std::function<bool()>& lasts)
{
    ForEachComponent([&](Component& component) {
        if (lasts())
            component.Call(&Component::OnContactEnter, other);
    });
}

void Object::TellContactExit(Collider& other)
{
    ForEachComponent([&](Component& component) { component.Call(&Component::OnContactExit, other); });
}

std::vector<Component*> Object::ComponentsBelow(Search search) const
{
    std::vector<Component*> found;
    Collect(found, search);
    return found;
}

void Object::Collect(std::vector<Component*>& found, Search search) const
{
    // Nothing below an inactive object is active, so its subtree can be skipped. On an active one,
    // disabled components still have to be sorted out.
    if (search == Search::ActiveOnly && !activeInHierarchy)
        return;
    for (const auto& component : components)
        if (search == Search::IncludeInactive || component->IsActive())
            found.push_back(component.get());
    for (const auto& child : children)
        child->Collect(found, search);
}

void Object::CollectChildrenFirst(std::vector<Component*>& found) const
{
    // `Awaken` relies on this order to create children before their parents.
    for (const auto& child : children)
        child->CollectChildrenFirst(found);
    for (const auto& component : components)
        found.push_back(component.get());
}

} // namespace engine
