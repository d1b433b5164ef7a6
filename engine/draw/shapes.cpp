#include "engine/draw/shapes.h"

namespace engine {
namespace {

/// The highlight keeps this many of its own widths away from the outline.
constexpr float HighlightGap = 0.7f;

/// How much of a pixel is covered whose middle lies so far inside an edge.
float Coverage(float depth)
{
    return std::clamp(depth + 0.5f, 0.0f, 1.0f);
}

Pixel Mix(Pixel from, Pixel to, float share)
{
    const auto part = static_cast<Pixel>(share * 256);
    const auto half = [&](int shift) {
        constexpr Pixel Mask = 0x00ff00ff;
        return (((from >> shift & Mask) * (256 - part) + (to >> shift & Mask) * part) >> 8 & Mask) << shift;
    };
    return half(0) | half(8);
}

/// How far a point lies inside a round box that has its middle at the origin.
float DepthIn(Vec2 halfSize, float radius, Vec2 point)
{
    const Vec2 beyond{std::abs(point.x) - halfSize.x + radius, std::abs(point.y) - halfSize.y + radius};
    return radius - (beyond.x > 0 && beyond.y > 0 ? beyond.Length() : std::max(beyond.x, beyond.y));
}

/// How far a point lies inside the filled part of a box that has its middle at the origin; y points down.
/// `hand` is the direction in which a clockwise fill ends.
float DepthInFill(Fill fill, Vec2 size, Vec2 hand, Vec2 point)
{
    const Vec2 reach = size * (fill.amount - 0.5f);
    switch (fill.kind) {
    case Fill::Kind::FromLeft: return reach.x - point.x;
    case Fill::Kind::FromRight: return reach.x + point.x;
    case Fill::Kind::FromBottom: return reach.y + point.y;
    case Fill::Kind::FromTop: return reach.y - point.y;
    case Fill::Kind::CounterClockwise: point.x = -point.x; break;
    case Fill::Kind::Clockwise: break;
    }
    return fill.amount < 0.5f ? std::min(point.x, Cross(point, hand)) : std::max(point.x, Cross(point, hand));
}

} // namespace

PanelStyle InPixels(PanelStyle style, float pixelsPerArtPixel, int width, int height)
{
    const float most = std::min(width, height) / 2.0f;
    const auto pixels = [&](float length, float least) {
        return length > 0 ? std::min(std::max(std::round(length * pixelsPerArtPixel * 2) / 2, least), most) : 0;
    };
    style.radius = pixels(style.radius, 0);
    style.outline = pixels(style.outline, 1);
    return style;
}

int CapWidth(const PanelStyle& style, float lineWidth)
{
    const float rim = style.outline + (style.highlight.a > 0 ? lineWidth * (HighlightGap + 1) : 0);
    return static_cast<int>(std::ceil(std::max(style.radius, rim)));
}

Bitmap RenderPanel(const PanelStyle& style, int width, int height, float lineWidth)
{
    Bitmap panel(width, height);
    const Vec2 half = Vec2{float(width), float(height)} / 2;
    const Pixel outline = ToPixel(style.outlineColor);
    const Pixel highlight = ToPixel({style.highlight.r, style.highlight.g, style.highlight.b});
    const float lineDepth = style.outline + lineWidth * (HighlightGap + 0.5f);
    const float lineEnd = std::max(style.radius * 0.6f, lineDepth + lineWidth);

    for (int y = 0; y < height; ++y) {
        const Pixel fill = ToPixel(Lerp(style.color, style.bottomColor.value_or(style.color), (y + 0.5f) / height));
        // The highlight follows the edge a little way into the corners, and fades as it goes.
        const float shine = style.highlight.a / 255.0f * std::clamp(2 * (1 - y / lineEnd), 0.0f, 1.0f);
        Pixel* row = panel.Row(y);
        for (int x = 0; x < (width + 1) / 2; ++x) {
            const float depth = DepthIn(half, style.radius, Vec2{x + 0.5f, y + 0.5f} - half);
            Pixel pixel = Mix(fill, highlight, shine * Coverage(lineWidth / 2 - std::abs(depth - lineDepth)));
            if (style.outline > 0)
                pixel = Mix(outline, pixel, Coverage(depth - style.outline));
            row[x] = row[width - 1 - x] = Mix(0, pixel, Coverage(depth));
        }
    }
    return panel;
}

Bitmap Filled(const Bitmap& bitmap, Fill fill)
{
    Bitmap part(bitmap.width, bitmap.height);
    const Vec2 size{float(bitmap.width), float(bitmap.height)};
    const Vec2 hand = -Affine::Of({}, 360 * fill.amount).yAxis;
    for (int y = 0; y < part.height; ++y)
        for (int x = 0; x < part.width; ++x)
            part.Row(y)[x] =
                Mix(0, bitmap.Row(y)[x], Coverage(DepthInFill(fill, size, hand, Vec2{x + 0.5f, y + 0.5f} - size / 2)));
    return part;
}

} // namespace engine
