#pragma once

#include "engine/scene/object.h"

/// Lets template files name this component. It stands in the component's source file, inside its namespace.
#define COMPONENT(Name) static const ::engine::ComponentKind kindOf##Name(#Name, std::type_identity<Name>{})

namespace engine {

/// A component that template files can name and whose `FIELDS` they can set.
struct ComponentKind {
    template <class T>
    ComponentKind(std::string_view name, std::type_identity<T>) : make([] { return std::unique_ptr<Component>(new T); })
    {
        if constexpr (HasFields<T>)
            fields = [](Component& component) { return Value::Of(static_cast<T&>(component)); };
        Register(name);
    }

    static const ComponentKind* Find(std::string_view name);

    std::unique_ptr<Component> (*make)();
    Value (*fields)(Component&) = nullptr;

private:
    void Register(std::string_view name) const;
};

/// A tree of objects from a file, read once and copied often. Scenes, layouts, figures and effects are all templates;
/// content/README.md tells how they are written.
class Template {
public:
    static constexpr std::string_view Suffix = ".json";

    /// What is wrong in a part of the file is logged, and that part is left out.
    Template(std::string_view name, std::string_view text);

    /// The copy bears the template's name. Unless `active` says otherwise, it is as active as the file says.
    Object& Instantiate(Object* parent = nullptr, std::optional<bool> active = {}) const;

    const std::string& Name() const { return root.name; }

    struct Part {
        const ComponentKind* kind;
        std::unique_ptr<Component> sample;
        bool enabled = true;
    };

    struct Node {
        std::string name;
        std::string tag;
        std::optional<Layer> layer;
        Vec2 position;
        float rotation = 0;
        Vec2 scale{1, 1};
        float opacity = 1;
        bool active = true;
        FIELDS(name, tag, layer, position, rotation, scale, opacity, active)

        std::vector<Part> parts;
        std::vector<Node> children;
    };

private:
    static Object& Build(const Node& node, Object* parent);

    Node root;
};

/// A copy of the template of this name; if there is no such template, an error and an empty object of that name.
Object& Instantiate(std::string_view templateName, Object* parent = nullptr, std::optional<bool> active = {});

} // namespace engine
