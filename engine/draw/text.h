#pragma once

#include "engine/app/geometry.h"
#include "engine/draw/color.h"
#include "engine/draw/sprite.h"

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

/// A character or a sprite of a text.
struct Letter {
    char32_t character;
    size_t byte; ///< Where it begins in the text.
    Color color;
    float advance = 0;
    SpritePtr sprite;
    float x = 0; ///< From the start of its line.
    Vec2 pen;    ///< On the baseline, from the block's upper left corner.
};

/// A text set in lines, ready to be drawn. Any bytes will do: broken UTF-8 shows as replacement marks.
class TextBlock {
public:
    /// Lines wrap at `width`. What does not fit into `mostLines` is cut off with an ellipsis.
    TextBlock(std::string_view text, const TextStyle& style, std::optional<float> width = {},
              std::optional<int> mostLines = {});

    /// The widest line, and all lines' height.
    Vec2 Size() const { return size; }
    int LineCount() const { return lineCount; }
    bool WasCutOff() const { return cutOff; }

    /// How far from the start of its line the caret stands before this byte of the text.
    float CaretX(size_t byte) const;

private:
    friend class Painter;

    void AddLine(std::span<const Letter> line, size_t endByte);
    void AlignLines();

    TextStyle style;
    std::vector<Letter> letters; ///< Every line ends with a line feed, where the caret stands behind its last letter.
    Vec2 size;
    int lineCount = 0;
    bool cutOff = false;
};

float LineHeight(const TextStyle& style);
/// Where the sprite of a letter lies, in a text of this size.
Box SpriteBox(const Letter& letter, float textSize);

} // namespace engine
