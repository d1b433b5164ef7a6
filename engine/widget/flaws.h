#pragma once

#include "engine/scene/object.h"

namespace engine {

/// Something on the screen that is hard to read or to press.
struct Flaw {
    std::string path;
    std::string complaint;
};

/// Whether the text is in another language than it should be.
using IsForeign = bool (*)(std::string_view text);

/// The visible labels that are cut off, smaller than 20, foreign or still hold a placeholder: on the screen, and on the
/// boards and over the heads that the main camera shows. Also the labels and buttons that lie over others of their
/// kind, and those that leave the panel they belong to. A text that touches the next or its panel's side counts as
/// well. What brings a surface of its own, as a window does, may cover whatever is below it.
std::vector<Flaw> FindFlaws(IsForeign isForeign);

} // namespace engine
