#pragma once

#include "engine/app/geometry.h"
#include "engine/scene/component.h"
#include "engine/scene/layer.h"

#include <typeinfo>

namespace engine {

enum class Search { ActiveOnly, IncludeInactive };

/// A named place in the scene's tree, which carries components. Across frames it is held by `Ref`.
class Object final : public Mortal {
public:
    /// At the top of the scene, or as the last child of `parent`, whose layer it takes.
    static Object& Create(std::string name, Object* parent = nullptr, bool active = true);

    /// Deactivates the subtree, ends its routines and empties every `Ref` to it, all inside the call.
    /// It is freed at the end of the frame.
    void Destroy();

    void SetActive(bool active);
    /// Its own flag, whatever its parents are.
    bool IsActiveSelf() const { return activeSelf; }
    bool IsActive() const { return activeInHierarchy; }

    template <std::derived_from<Component> T>
    T& Add()
    {
        return static_cast<T&>(Add(std::make_unique<T>()));
    }

    /// For a component whose members were set beforehand.
    Component& Add(std::unique_ptr<Component> component);

    template <class T>
    T* Get() const
    {
        for (const auto& component : components)
            if (T* found = dynamic_cast<T*>(component.get()))
                return found;
        return nullptr;
    }

    template <class T>
    T& GetOrAdd()
    {
        T* found = Get<T>();
        return found ? *found : Add<T>();
    }

    /// On itself and below it, in the order of the tree.
    template <class T>
    std::vector<T*> FindAll(Search search = Search::IncludeInactive) const
    {
        std::vector<T*> found;
        for (Component* component : ComponentsBelow(search))
            if (T* match = dynamic_cast<T*>(component))
                found.push_back(match);
        return found;
    }

    template <class T>
    T* Find(Search search = Search::IncludeInactive) const
    {
        const std::vector<T*> all = FindAll<T>(search);
        return all.empty() ? nullptr : all.front();
    }

    /// On itself or the nearest parent that has one.
    template <class T>
    T* FindAbove() const
    {
        T* found = Get<T>();
        return found || !parent ? found : parent->FindAbove<T>();
    }

    /// The least deep object of this name below it, active or not; "Row/Buy" asks for a "Buy" somewhere in "Row".
    Object* FindNamed(std::string_view path) const;

    /// None at the top of the scene.
    Object* Parent() const { return parent && parent->parent ? parent : nullptr; }
    /// Later children are drawn over earlier ones. Do not move or destroy children while going through this.
    const std::vector<std::unique_ptr<Object>>& Children() const { return children; }
    const std::vector<std::unique_ptr<Component>>& Components() const { return components; }
    bool IsWithin(const Object& ancestor) const;
    std::string Path() const;

    enum class Keep { LocalPose, WorldPose };
    /// Makes it the last child of `parent`, or moves it to the top of the scene.
    void SetParent(Object* parent, Keep keep = Keep::LocalPose);
    size_t SiblingIndex() const;
    void SetSiblingIndex(size_t index);

    /// Moves it to the top of the scene, where loading another scene leaves it alone.
    void SurviveSceneLoads();
    void SetLayerOfSubtree(Layer layer);

    Affine LocalTransform() const { return Affine::Of(position, rotation, scale); }
    Affine WorldTransform() const;
    Vec2 WorldPosition() const { return parent ? parent->WorldTransform() * position : position; }
    void SetWorldPosition(Vec2 point);
    /// Like `WorldTransform`, with the `drawOffset` of itself and its parents.
    Affine DrawnTransform() const;

    /// Tells its components one by one, for as long as the contact `lasts`: their hooks may end it.
    void TellContactEnter(Collider& other, const std::function<bool()>& lasts);
    /// Also tells those that have just been deactivated.
    void TellContactExit(Collider& other);

    std::string name;
    std::string tag;
    Layer layer;
    Vec2 position;
    float rotation = 0; ///< Degrees, counter-clockwise.
    Vec2 scale{1, 1};
    float opacity = 1; ///< Of all that is drawn on it and below it.
    Vec2 drawOffset;   ///< A body is drawn this far from its position: between its last two physics steps.

private:
    friend class Component;
    friend class Scene;
    friend class Template;

    Object& Adopt(std::unique_ptr<Object> child);
    std::unique_ptr<Object> Detach(Object& child);
    Component& Attach(std::unique_ptr<Component> component);
    std::unique_ptr<Component> Detach(Component& component);
    /// Binds and creates the components of a subtree that was put together in silence.
    void Awaken(bool active);
    /// Those that it has now, unless a hook removes them first.
    void ForEachComponent(auto visit);
    void TellRearranged();
    void RefreshActivity();
    void SpreadActivity(std::vector<Component*>& changed);
    void End();
    void MarkSubtreeDead();
    std::vector<Component*> ComponentsBelow(Search search) const;
    void Collect(std::vector<Component*>& found, Search search) const;
    void CollectChildrenFirst(std::vector<Component*>& found) const;

    Object* parent = nullptr;
    std::vector<std::unique_ptr<Object>> children;
    std::vector<std::unique_ptr<Component>> components;
    bool activeSelf = false;
    bool activeInHierarchy = false;
    bool survivesSceneLoads = false;
    bool doomed = false;
};

} // namespace engine
