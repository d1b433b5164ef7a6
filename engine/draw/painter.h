#pragma once

#include "engine/draw/sprite.h"
#include "engine/draw/text.h"

#include <functional>

namespace engine {

/// How a sprite's colours are changed.
struct Shade {
    Color tint;
    float flash = 0; ///< From 0 to 1: how far it is filled with white.
    bool additive = false;

    bool operator==(const Shade&) const = default;
};

/// The part of a shape that shows, as gauges and cooldowns need it.
struct Fill {
    enum class Kind { FromLeft, FromRight, FromBottom, FromTop, Clockwise, CounterClockwise };

    Kind kind = Kind::FromLeft; ///< The round ones start at twelve o'clock.
    float amount = 1;
    FIELDS(kind, amount)

    bool operator==(const Fill&) const = default;
};
ENUM_NAMES(Fill::Kind, fromLeft, fromRight, fromBottom, fromTop, clockwise, counterClockwise)

/// A box with round corners, made from numbers: what panels, buttons, gauges and discs are.
struct PanelStyle {
    Color color;
    std::optional<Color> bottomColor; ///< Makes a gradient from `color` at the top.
    float radius = 0;                 ///< At most half the shorter side counts, which gives a pill or a disc.
    float outline = 0;                ///< Its width, inside the box.
    Color outlineColor = Color::Rgb(0x10162c);
    Color highlight = Clear; ///< A pale line inside the upper edge.
    FIELDS(color, bottomColor, radius, outline, outlineColor, highlight)

    bool operator==(const PanelStyle&) const = default;
};

/// Takes down what a frame shows, back to front. All measures are art pixels in the space of the object being drawn.
class Painter {
public:
    /// At its own size, with its pivot at the origin of `place`.
    void Draw(const SpritePtr& sprite, const Affine& place = {}, const Shade& shade = {});
    void DrawStretched(const SpritePtr& sprite, const Box& box, const Shade& shade = {}, Fill fill = {});
    void DrawSliced(const SpritePtr& sprite, const Box& box, const Shade& shade = {});
    void DrawTiled(const SpritePtr& sprite, const Box& box, const Shade& shade = {});
    void DrawPanel(const PanelStyle& style, const Box& box, Color tint = White, Fill fill = {});
    /// `topLeft` is the corner of the block's `Size()`.
    void DrawText(const TextBlock& text, Vec2 topLeft, Color tint = White);

    /// What `paint` draws shows only inside the box.
    void Clipped(const Box& box, const std::function<void()>& paint);
    /// What `paint` draws is moved by `place` and faded.
    void Transformed(const Affine& place, float opacity, const std::function<void()>& paint);
};

} // namespace engine
