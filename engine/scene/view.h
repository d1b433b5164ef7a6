#pragma once

#include "engine/scene/object.h"

/// Binds members to the objects of the same name below the component: `buy` to "Buy". A member is a `View`, a struct
/// with `VIEWS` of its own (looked for inside the object of its name), or an array or vector of either, whose objects
/// are numbered from 1: `slot` to "Slot1", "Slot2"... A subclass lists `BaseViews<Parent>(this)` to keep its base's.
#define VIEWS(...)                                                                                                     \
    _Pragma("clang diagnostic push") _Pragma("clang diagnostic ignored \"-Winconsistent-missing-override\"") void      \
    BindViews(::engine::ViewBinder& viewBinder) _Pragma("clang diagnostic pop")                                        \
    {                                                                                                                  \
        viewBinder.Bind(#__VA_ARGS__, __VA_ARGS__);                                                                    \
    }

namespace engine {

/// Where the stand-ins of missing views are kept: outside the scene, never active.
Object& MakeStandIn();
/// Of a view that no `VIEWS` lists, or whose `BaseViews` are missing: whatever is done to it would be lost in silence.
void ReportUnbound(const std::type_info& type);

/// A part of a layout. If the layout lacks it, or it was destroyed, calls go to a stand-in that nobody sees.
template <class T = Object>
class View {
public:
    View() = default;
    View(T* target) : target(target), isBound(true) {}

    explicit operator bool() const { return static_cast<bool>(target); }
    T* operator->() const { return &**this; }

    T& operator*() const
    {
        if (target)
            return *target;
        if (!standIn) {
            if (!isBound)
                ReportUnbound(typeid(T));
            if constexpr (std::same_as<T, Object>)
                standIn = MakeStandIn();
            else
                standIn = MakeStandIn().template Add<T>();
        }
        return *standIn;
    }

    Object& Owner() const
    {
        if constexpr (std::same_as<T, Object>)
            return **this;
        else
            return (*this)->Owner();
    }

    void SetActive(bool active) const { Owner().SetActive(active); }

private:
    Ref<T> target;
    mutable Ref<T> standIn;
    bool isBound = false; ///< Or is known to be missing.
};

/// A view that some of a component's layouts leave out.
template <class T = Object>
struct OptionalView : View<T> {
    using View<T>::View;
};

template <class Parent>
struct BaseViews {
    explicit BaseViews(Parent* base) : base(base) {}
    Parent* base;
};

/// Finds the views of one component. Each one that is missing is an error.
class ViewBinder {
public:
    explicit ViewBinder(Object& scope) : scope(scope) {}

    void Bind(std::string_view names, auto&&... members)
    {
        const std::vector<std::string_view> memberNames = SplitNames(names);
        size_t next = 0;
        (BindMember(ObjectName(memberNames[next++]), members), ...);
    }

private:
    template <class T>
    T* Find(const std::string& name) const
    {
        Object* const object = scope.FindNamed(name);
        if constexpr (std::same_as<T, Object>)
            return object;
        else
            return object ? object->Get<T>() : nullptr;
    }

    template <class T>
    void BindMember(const std::string& name, View<T>& view)
    {
        view = Find<T>(name);
        if (!view)
            ReportMissing(name, typeid(T));
    }

    template <class T>
    void BindMember(const std::string& name, OptionalView<T>& view)
    {
        view = Find<T>(name);
    }

    template <class T, size_t Count>
    void BindMember(const std::string& name, std::array<T, Count>& members)
    {
        for (size_t i = 0; i < Count; ++i)
            BindMember(name + std::to_string(i + 1), members[i]);
    }

    template <class T>
    void BindMember(const std::string& name, std::vector<T>& members)
    {
        for (int number = 1; scope.FindNamed(name + std::to_string(number)); ++number)
            BindMember(name + std::to_string(number), members.emplace_back());
    }

    template <class Parent>
    void BindMember(const std::string&, BaseViews<Parent>& inherited)
    {
        inherited.base->Parent::BindViews(*this);
    }

    template <class Group>
        requires requires(Group group, ViewBinder binder) { group.BindViews(binder); }
    void BindMember(const std::string& name, Group& group)
    {
        Object* const object = scope.FindNamed(name);
        if (!object)
            return ReportMissing(name, typeid(Object));
        ViewBinder inner(*object);
        group.BindViews(inner);
    }

    static std::string ObjectName(std::string_view memberName);
    void ReportMissing(const std::string& name, const std::type_info& type) const;

    Object& scope;
};

} // namespace engine
