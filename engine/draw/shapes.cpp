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
    const auto part = static_cast<int>(share * 256);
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

/// The direction of the side at which a straight fill starts; y points down.
Vec2 TowardsStart(Fill::Kind kind)
{
    constexpr Vec2 Directions[]{{-1, 0}, {1, 0}, {0, 1}, {0, -1}};
    return Directions[static_cast<size_t>(kind)];
}

/// One side of a line.
struct HalfPlane {
    Vec2 inwards;
    float depthOfOrigin = 0;

    float DepthOf(Vec2 point) const { return Dot(inwards, point) + depthOfOrigin; }
};

/// The two edges of the filled part of a box that has its middle at the origin; y points down.
std::array<HalfPlane, 2> EdgesOf(Fill fill, Vec2 size)
{
    if (fill.IsRound()) {
        const Vec2 mirror{fill.kind == Fill::Kind::Clockwise ? 1.0f : -1.0f, 1};
        return {HalfPlane{{mirror.x, 0}}, HalfPlane{-Affine::Of({}, 360 * fill.amount).xAxis * mirror}};
    }
    const Vec2 inwards = TowardsStart(fill.kind);
    const HalfPlane edge{inwards, std::abs(Dot(inwards, size)) * (fill.amount - 0.5f)};
    return {edge, edge};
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
    const auto [first, second] = EdgesOf(fill, size);
    for (int y = 0; y < part.height; ++y) {
        const Pixel* from = bitmap.Row(y);
        Pixel* to = part.Row(y);
        for (int x = 0, width = part.width; x < width; ++x) {
            const Vec2 point = Vec2{x + 0.5f, y + 0.5f} - size / 2;
            const float one = first.DepthOf(point);
            const float other = second.DepthOf(point);
            to[x] = Mix(0, from[x], Coverage(fill.amount < 0.5f ? std::min(one, other) : std::max(one, other)));
        }
    }
    return part;
}

std::optional<Box> StraightPart(Fill fill)
{
    constexpr Box Whole{{0, 0}, {1, 1}};
    if (!(fill.amount < 1))
        return Whole;
    if (fill.IsRound())
        return std::nullopt;
    const Vec2 shift = TowardsStart(fill.kind) * (1 - fill.amount);
    return Box{Whole.Nearest(Whole.min + shift), Whole.Nearest(Whole.max + shift)};
}

} // namespace engine
