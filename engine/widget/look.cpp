/*
 * Reads the looks of the theme's styles and carries them to and from widgets. `Named` expands the
 * theme once for each style and keeps the result, `Of` takes an object's present look, and
 * `ApplyTo` sets the parts that a look has.
 */
#include "engine/widget/look.h"

#include "engine/app/world.h"
#include "engine/base/log.h"
#include "engine/scene/template_file.h"
#include "engine/widget/label.h"

#include <nlohmann/json.hpp>

namespace engine {
namespace {

struct KnownLooks {
    std::map<std::string, Look> byStyle;
};

} // namespace

const Look& Look::Named(std::string_view style)
{
    const auto [entry, isNew] = Service<KnownLooks>().byStyle.try_emplace(std::string(style));
    const auto read = [&] {
        const Json expanded = ExpandTemplate("Game.theme", Json{{"style", style}}.dump());
        ReadJson(expanded, Value::Of(entry->second), entry->first, UnknownKeys::Skip);
    };
    // The entry exists before it is read, so a failed reading is logged once and not tried again.
    if (isNew)
        LogFailureOf(read, [] { return "reading a look of the theme"; });
    return entry->second;
}

Look Look::Of(const Object& object)
{
    Look look;
    if (const Panel* box = object.Get<Panel>())
        look.panel = box->style;
    if (const Label* caption = object.Find<Label>())
        look.label = caption->style;
    return look;
}

void Look::ApplyTo(Object& object) const
{
    if (Panel* box = object.Get<Panel>(); box && panel)
        box->style = *panel;
    // The caption keeps the rest of its text style, such as its size.
    if (Label* caption = object.Find<Label>(); caption && label)
        caption->style.color = label->color;
}

} // namespace engine
