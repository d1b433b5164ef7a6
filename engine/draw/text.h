#pragma once

#include "engine/app/geometry.h"
#include "engine/draw/color.h"

namespace engine {

enum class Align { Left, Center, Right };
ENUM_NAMES(Align, left, center, right)

struct TextStyle {
    float size = 24;
    bool bold = false;
    Color color;
    float outline = 0; ///< Its width.
    Color outlineColor = Color::Rgb(0x10162c);
    float lineSpacing = 1;
    Align align = Align::Left;
    /// Whether `<color=#rrggbb>`, `</color>` and `<sprite=Atlas/name>` are drawn. Any other `<` is always just text.
    bool markup = true;
    FIELDS(size, bold, color, outline, outlineColor, lineSpacing, align, markup)

    bool operator==(const TextStyle&) const = default;
};

/// A text set in lines, ready to be drawn. Any bytes will do: broken UTF-8 shows as replacement marks.
class TextBlock {
public:
    /// Lines wrap at `width`. What does not fit into `mostLines` is cut off with an ellipsis.
    TextBlock(std::string_view text, const TextStyle& style, std::optional<float> width = {},
              std::optional<int> mostLines = {});

    /// The widest line, and all lines' height.
    Vec2 Size() const;
    int LineCount() const;
    bool WasCutOff() const;

    /// How far from the start of its line the caret stands before this byte of the text.
    float CaretX(size_t byte) const;
};

float LineHeight(const TextStyle& style);

} // namespace engine
