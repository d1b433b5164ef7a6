/*
 * Reads template files into trees of nodes and builds objects from them. The expanded JSON goes
 * through `ReadNode`, which sorts keys into children, components and fields of the object itself.
 * The settings of a component are read once into a sample, and `Build` copies the fields of that
 * sample into every component it makes. Component kinds come from a table that they enter
 * themselves when they are constructed.
 */
#include "engine/scene/template.h"

#include "engine/asset/assets.h"
#include "engine/record/json.h"
#include "engine/scene/template_file.h"

#include <nlohmann/json.hpp>

namespace engine {
namespace {

std::map<std::string_view, const ComponentKind*>& Kinds()
{
    // Made on first use, since kinds register from static objects in several source files, whose
    // order of construction is not fixed. The keys are views, so the names must live as long as
    // the table; `COMPONENT` passes literals.
    static std::map<std::string_view, const ComponentKind*> kinds;
    return kinds;
}

void LeaveOutIfBroken(auto&& read)
{
    try {
        read();
    } catch (const DataError& error) {
        LogError("{}", error.what());
    }
}

/// Key by key, so that a slip in one does not cost the others.
void ReadWhatIsSound(const Json& settings, Value into, const std::string& place)
{
    if (!settings.is_object())
        return LeaveOutIfBroken([&] { ReadJson(settings, into, place); });
    // Settings {"a": 1, "b": 2} are read as {"a": 1} and then {"b": 2}; if the second throws, the
    // first has been stored.
    for (const auto& [key, value] : settings.items())
        LeaveOutIfBroken([&] { ReadJson(Json::object({{key, value}}), into, place); });
}

Template::Part ReadPart(const std::string& kindName, Json settings, const std::string& place)
{
    const ComponentKind* kind = ComponentKind::Find(kindName);
    // Caught in `ReadNode`, so the object loses this component and keeps the rest.
    if (!kind)
        throw DataError("{}: there is no such component", place);

    Template::Part part{kind, kind->make()};
    // Belongs to the part, not to the component's fields, so it is taken out before those are
    // read. A broken value here costs the whole component.
    if (settings.contains("enabled")) {
        ReadJson(settings["enabled"], Value::Of(part.enabled), place + "/enabled");
        settings.erase("enabled");
    }
    if (!kind->fields && !settings.empty())
        LogError("{}: this component has no settings", place);
    else if (kind->fields)
        ReadWhatIsSound(settings, kind->fields(*part.sample), place);
    return part;
}

Template::Node ReadNode(const Json& json, const std::string& place)
{
    Template::Node node;
    for (const auto& [key, value] : json.items()) {
        LeaveOutIfBroken([&] {
            if (key == "children") {
                // A capital first letter marks a component: "Pool" becomes a part, while
                // "position" is read into the node.
                for (const Json& child : value)
                    node.children.push_back(ReadNode(child, place + '/' + NameOf(child)));
            } else if (std::isupper(static_cast<unsigned char>(key[0]))) {
                node.parts.push_back(ReadPart(key, value, place + '/' + key));
            } else {
                ReadJson(Json{{key, value}}, Value::Of(node), place);
            }
        });
    }
    return node;
}

} // namespace

const ComponentKind* ComponentKind::Find(std::string_view name)
{
    const auto found = Kinds().find(name);
    return found == Kinds().end() ? nullptr : found->second;
}

void ComponentKind::Register(std::string_view name) const
{
    // The first kind of a name stays in the table.
    if (!Kinds().emplace(name, this).second)
        LogError("two components are named {}", name);
}

Template::Template(std::string_view name, std::string_view text)
{
    const std::string file = fmt::format("{}{}", name, Suffix);
    root = ReadNode(ExpandTemplate(name, text), file);
    // Replaces any name the file gives its outermost object, as `Name()` has to be the name of the
    // template.
    root.name = name;
}

Object& Template::Instantiate(Object* parent, std::optional<bool> active) const
{
    // The whole tree is built under an inactive object and only then awakened.
    Object& object = Build(root, parent);
    object.Awaken(active.value_or(root.active));
    return object;
}

Object& Template::Build(const Node& node, Object* parent)
{
    Object& object = Object::Create(node.name, parent, false);
    object.tag = node.tag;
    object.layer = node.layer.value_or(object.layer);
    object.position = node.position;
    object.rotation = node.rotation;
    object.scale = node.scale;
    object.opacity = node.opacity;
    for (const Part& part : node.parts) {
        Component& component = object.Attach(part.kind->make());
        component.SetEnabled(part.enabled);
        if (part.kind->fields)
            CopyFields(part.kind->fields(*part.sample), part.kind->fields(component));
    }
    // Children get their own state here; that of the outermost object is left to `Instantiate`,
    // where the caller may override it.
    for (const Node& child : node.children)
        Build(child, &object).SetActive(child.active);
    return object;
}

Object& Instantiate(std::string_view templateName, Object* parent, std::optional<bool> active)
{
    if (const auto found = Load<Template>(templateName))
        return found->Instantiate(parent, active);
    return Object::Create(std::string(templateName), parent, active.value_or(true));
}

} // namespace engine
