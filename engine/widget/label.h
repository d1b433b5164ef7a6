#pragma once

#include "engine/widget/graphic.h"
#include "engine/widget/text.h"

namespace engine {

enum class VerticalAlign { Top, Middle, Bottom };
ENUM_NAMES(VerticalAlign, top, middle, bottom)

/// Shows a text and never leaves its rectangle: a text that is too long first shrinks, then is cut off.
class Label final : public Graphic, public Content, public Inspectable {
public:
    void SetText(Text text);
    const Text& GetText() const { return text; }
    /// The lines as they are drawn now.
    const TextBlock& Block() const;

    void Draw(Painter& painter) const override;
    std::optional<Box> Bounds() const override;
    float NaturalWidth() const override;
    float NaturalHeight(float width) const override;
    std::string State() const override { return text.ToString(); }

    TextStyle style;
    VerticalAlign vertical = VerticalAlign::Middle;
    bool wrap = false;
    std::optional<float> leastSize; ///< How far it may shrink; by about a third unless given.
    Insets padding;
    FIELDS(text, Base(&style), vertical, wrap, leastSize, padding)

private:
    /// Setting a text is costly, so the result is kept with all that it depends on.
    struct Typeset {
        TextStyle style;
        int language;
        Vec2 room;
        TextBlock block;
    };

    const TextBlock& SetIn(Vec2 room, std::optional<Typeset>& kept) const;
    TextBlock BestFit(Vec2 room) const;

    Text text;
    mutable std::optional<Typeset> drawn;
    mutable std::optional<Typeset> unbounded;
    mutable std::optional<Typeset> narrowed;
};

} // namespace engine
