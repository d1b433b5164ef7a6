#pragma once

#include "engine/draw/painter.h"
#include "engine/scene/object.h"

namespace engine {

/// The part of a style that a widget can change while it is shown: its `Panel`, and the colour of its first `Label`.
struct Look {
    /// Of a style of the theme. An unknown one is an error, and its look changes nothing.
    static const Look& Named(std::string_view style);
    static Look Of(const Object& object);

    void ApplyTo(Object& object) const;

    std::optional<PanelStyle> panel;
    std::optional<TextStyle> label;
    FIELDS(Keyed(panel, "Panel"), Keyed(label, "Label"))
};

} // namespace engine
