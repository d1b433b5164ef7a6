#pragma once

#include "engine/app/geometry.h"
#include "engine/draw/bitmap.h"

namespace engine {

/// The part of a shape that shows, as gauges and cooldowns need it.
struct Fill {
    enum class Kind { FromLeft, FromRight, FromBottom, FromTop, Clockwise, CounterClockwise };

    Kind kind = Kind::FromLeft; ///< The round ones start at twelve o'clock.
    float amount = 1;
    FIELDS(kind, amount)

    bool operator==(const Fill&) const = default;
    bool IsRound() const { return kind == Kind::Clockwise || kind == Kind::CounterClockwise; }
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

/// The same style with its lengths in pixels, for a panel of this many pixels.
PanelStyle InPixels(PanelStyle style, float pixelsPerArtPixel, int width, int height);
/// The style is in pixels, of which `lineWidth` make the highlight.
Bitmap RenderPanel(const PanelStyle& style, int width, int height, float lineWidth);
/// So many columns at each side of such a panel differ from those in its middle.
int CapWidth(const PanelStyle& style, float lineWidth);

/// A copy in which only the filled part is left.
Bitmap Filled(const Bitmap& bitmap, Fill fill);
/// The filled part of the unit square, with y pointing down, if that is a box.
std::optional<Box> StraightPart(Fill fill);

} // namespace engine
