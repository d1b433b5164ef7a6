/*
 * Resolves everything a template file borrows, so that its reader sees plain objects. `Expander`
 * builds each object in layers: the templates it uses, then its styles, then its own keys, each
 * laid over the last by `Overlay`. Borrowed pieces are expanded in the same way before they are
 * laid down, and the names being expanded are tracked to stop loops. Nulls stay in until all
 * layers are merged, and `ExpandTemplate` removes them at the end.
 */
#include "engine/scene/template_file.h"

#include "engine/asset/assets.h"
#include "engine/scene/template.h"

#include <fmt/ranges.h>
#include <nlohmann/json.hpp>

namespace engine {
namespace {

constexpr int MostRepeats = 1000;

/// Styles are pieces of objects that any template can start from; values are what "$name" stands for.
struct Theme {
    static constexpr std::string_view Suffix = ".theme.json";

    Theme(std::string_view name, std::string_view text) : json(ParseJson(text, fmt::format("{}{}", name, Suffix))) {}

    const Json* Find(const char* section, const std::string& key) const
    {
        // Both levels are checked first, because `[]` on a const `Json` must not be given a
        // missing key.
        return json.contains(section) && json[section].contains(key) ? &json[section][key] : nullptr;
    }

    Json json;
};

/// Settings are merged key by key, children by name; null takes a key away. It stays, as the object may itself be laid
/// over another that has the key.
void Overlay(Json& base, const Json& over)
{
    // Only two objects are merged; anything else is replaced whole. {"a": 1, "b": 2} under {"b":
    // 3} gives {"a": 1, "b": 3}, but the list [1, 2] under [3] gives [3].
    if (!base.is_object() || !over.is_object()) {
        base = over;
        return;
    }
    for (const auto& [key, value] : over.items()) {
        if (key == "children" && base.contains(key) && value.is_array()) {
            Json& children = base[key];
            for (const Json& child : value) {
                // A child without a name matches none and is added at the end. A match is changed
                // where it stands, so the order of the base is kept.
                const auto same = std::find_if(children.begin(), children.end(), [&](const Json& other) {
                    return !NameOf(child).empty() && NameOf(other) == NameOf(child);
                });
                same == children.end() ? children.push_back(child) : Overlay(*same, child);
            }
        } else {
            // A key the base lacks is created here as null, which the call then replaces with the
            // new value.
            Overlay(base[key], value);
        }
    }
}

void RemoveNulls(Json& json)
{
    for (auto member = json.begin(); member != json.end();) {
        // Only members of objects go. A null in a list stays, as removing it would shift the
        // places of the others.
        if (json.is_object() && member->is_null()) {
            member = json.erase(member);
            continue;
        }
        if (member->is_structured())
            RemoveNulls(*member);
        ++member;
    }
}

class Expander {
public:
    // Starts with the template itself, so that using its own name counts as a loop too.
    explicit Expander(std::string_view name) : opened{std::string(name)} {}

    Json Expand(const Json& written, const std::string& place)
    {
        Json object = Json::object();
        if (!written.is_object()) {
            LogError("{}: expected an object, found {}", place, written.type_name());
            return object;
        }
        // Later layers win: if a used template sets opacity to 0.2, a style to 0.5 and the object
        // itself to 1, the result is 1. Within a list of names, too, the last one wins.
        for (const std::string& name : Names(written, "use", place))
            Overlay(object, Take(name, place, [&] { return TemplateNamed(name); }));
        // The prefix keeps a style apart from a template of the same name, which would otherwise
        // look like a loop.
        for (const std::string& name : Names(written, "style", place))
            Overlay(object, Take("style " + name, place, [&] { return FromTheme("styles", name); }));

        // Gathered apart and laid on in one go, so that the object's children are merged by name
        // with those it borrowed. The three keys left out have done their work by then or, like
        // "repeat", are handled by the parent.
        Json own = Json::object();
        for (const auto& [key, value] : written.items()) {
            if (key == "children")
                own[key] = ExpandChildren(value, place);
            else if (key != "use" && key != "style" && key != "repeat")
                own[key] = WithValues(value, place);
        }
        Overlay(object, own);
        return object;
    }

private:
    Json ExpandChildren(const Json& written, const std::string& place)
    {
        Json children = Json::array();
        for (const Json& child : written) {
            const std::string name = NameOf(child);
            Json expanded = Expand(child, place + '/' + name);
            if (!child.contains("repeat")) {
                children.push_back(std::move(expanded));
                continue;
            }
            // Read from the child as written, because `Expand` drops the key. A "repeat" in a used
            // template or a style therefore has no effect here.
            const Json& count = child["repeat"];
            // Negative numbers and fractions are refused as well, and the child is then left out
            // altogether. Zero is accepted and gives no copies.
            if (!count.is_number_unsigned() || count > MostRepeats) {
                LogError("{}/{}: \"repeat\" takes a number up to {}", place, name, MostRepeats);
                continue;
            }
            // "Star" with a "repeat" of 3 becomes "Star1", "Star2" and "Star3". A template that
            // uses this one can then change a single copy by its name.
            for (int number = 1; number <= count; ++number) {
                expanded["name"] = name + std::to_string(number);
                children.push_back(expanded);
            }
        }
        return children;
    }

    /// What `find` gives, expanded; nothing if it fails or leads back to something that is being expanded.
    Json Take(const std::string& name, const std::string& place, auto find)
    {
        // Looked up before the name is added, or each name would find itself. The message can then
        // show the full circle, such as "A > B > A".
        const bool loops = std::ranges::count(opened, name) > 0;
        opened.push_back(name);
        // Takes the name off again on every way out, so that the same template may be used twice
        // side by side.
        const ScopeGuard close([this] { opened.pop_back(); });
        try {
            if (loops)
                throw DataError("a loop: {}", fmt::join(opened, " > "));
            return Expand(find(), fmt::format("{} ({})", place, name));
        } catch (const DataError& error) {
            LogError("{}: {}", place, error.what());
            return Json::object();
        }
    }

    static std::vector<std::string> Names(const Json& written, const char* key, const std::string& place)
    {
        std::vector<std::string> names;
        if (!written.contains(key))
            return names;
        // A single name is wrapped in a list, so "A" and ["A"] mean the same.
        for (const Json& name : written[key].is_array() ? written[key] : Json::array({written[key]})) {
            if (name.is_string())
                names.push_back(name);
            else
                LogError("{}: \"{}\" takes a name or a list of names", place, key);
        }
        return names;
    }

    static Json TemplateNamed(const std::string& name)
    {
        const std::string file = name + std::string(Template::Suffix);
        const auto text = Service<Assets>().Bytes(file);
        if (!text)
            throw DataError("there is no template \"{}\"", name);
        return ParseJson(*text, file);
    }

    static Json FromTheme(const char* section, const std::string& key)
    {
        const auto theme = Load<Theme>("Game");
        const Json* found = theme ? theme->Find(section, key) : nullptr;
        if (!found)
            throw DataError("the theme's {} have no \"{}\"", section, key);
        return *found;
    }

    // Goes down through lists and objects and replaces the texts that name a value. What the theme
    // gives is put in as it is, without a search for further names in it.
    static Json WithValues(Json json, const std::string& place)
    {
        if (json.is_structured()) {
            for (Json& member : json)
                member = WithValues(std::move(member), place);
            return json;
        }
        const auto* text = json.get_ptr<const std::string*>();
        // Only a lowercase letter after the sign makes it a name: "$gold" is looked up, while "$5"
        // and "$" stay ordinary text.
        if (!text || text->size() < 2 || text->front() != '$' || !std::islower(static_cast<unsigned char>((*text)[1])))
            return json;
        try {
            return FromTheme("values", text->substr(1));
        } catch (const DataError& error) {
            LogError("{}: {}", place, error.what());
            // Works like a null in the file: as the value of a key, it takes that key away.
            return nullptr;
        }
    }

    std::vector<std::string> opened;
};

} // namespace

Json ExpandTemplate(std::string_view name, std::string_view text)
{
    const std::string file = fmt::format("{}{}", name, Template::Suffix);
    // The outermost text is parsed outside `Take`, so its errors reach the caller; those of
    // borrowed pieces are logged and cost only that piece.
    Json object = Expander(name).Expand(ParseJson(text, file), file);
    RemoveNulls(object);
    return object;
}

std::string NameOf(const Json& object)
{
    return object.contains("name") && object["name"].is_string() ? object["name"].get<std::string>() : "";
}

} // namespace engine
