/*
 * Turns sprites, panels and letters into stamps at the end of a frame's list. A shape becomes a
 * quad, a transform that takes the unit square to pixels; the bitmap for it comes from Pictures,
 * Lay fits it to the pixel grid, and Add applies opacity and clip. Letters that need no warping go
 * to Add directly. The current transform, opacity and clip are shared by all methods; Transformed
 * and Clipped change them while a callback runs and then put them back, so calls can be nested.
 */
#include "engine/draw/painter.h"

#include "engine/app/world.h"
#include "engine/draw/pictures.h"

namespace engine {
namespace {

constexpr float HighlightWidth = 3;
/// In pixels. What reaches farther, or is not a number, is not drawn.
constexpr float Farthest = 1 << 20;
/// In pixels. Bigger letters and panels are made at this size and enlarged.
constexpr float LargestGlyph = 400;
constexpr float LargestPanel = 4096;
/// A length this little over a whole number of pixels is a rounding error.
constexpr float Hair = 0.05f;

constexpr Box UnitSquare{{0, 0}, {1, 1}};

Vec2 Rounded(Vec2 point, float steps = 1)
{
    // Rounds to whole pixels, or with 2 steps to halves: 3.3 becomes 3.5. Halves go upwards on
    // both sides of zero, so 0.5 gives 1 and -0.5 gives 0, and even spacing stays even.
    return Vec2{std::floor(point.x * steps + 0.5f), std::floor(point.y * steps + 0.5f)} / steps;
}

Vec2 SizeOf(const Bitmap& bitmap)
{
    return {float(bitmap.width), float(bitmap.height)};
}

float ScaleOf(const Sprite& sprite, const Affine& quad)
{
    // The more enlarged direction decides, so that neither is blurred: a sprite of 10 by 20 on 30
    // by 40 pixels asks for 3, not 2.
    return std::max(quad.xAxis.Length() / sprite.size.x, quad.yAxis.Length() / sprite.size.y);
}

Box BoxOf(const PixelRect& rect)
{
    return {{float(rect.left), float(rect.top)}, {float(rect.right), float(rect.bottom)}};
}

PixelRect PixelsOf(const Box& box)
{
    const auto whole = [](float edge) {
        // fmax and fmin return the other operand for something that is not a number, so the
        // conversion to int gets a value within its range whatever comes in.
        return int(std::fmin(std::fmax(std::floor(edge + 0.5f), -Farthest), Farthest));
    };
    return {whole(box.min.x), whole(box.min.y), whole(box.max.x), whole(box.max.y)};
}

/// The part of a quad that lies over this part of the unit square.
Affine PartOf(const Affine& quad, const Box& part)
{
    return quad * Affine::Of(part.min, 0, part.Size());
}

/// Moves a quad onto the pixel grid, so that it looks the same wherever it is. An upright one gets whole pixels,
/// rather more than fewer, as neighbours must not part; a turned one gets its middle onto a pixel's corner.
Affine OnGrid(const Affine& quad)
{
    // Rounding to half pixels comes before the test, so a quad whose axes lean by less than a
    // quarter of a pixel still counts as upright.
    const Vec2 across = Rounded(quad.xAxis, 2);
    const Vec2 down = Rounded(quad.yAxis, 2);
    if (across.y != 0 || down.x != 0)
        return {across, down, Rounded(quad * UnitSquare.Center()) - (across + down) / 2};

    // A length of 10.03 stays 10, while 10.2 becomes 11. The sign is kept because a mirrored quad
    // has negative lengths.
    const auto whole = [](float length) { return std::copysign(std::ceil(std::abs(length) - Hair), length); };
    const Vec2 size{whole(quad.xAxis.x), whole(quad.yAxis.y)};
    const auto mirrored = [](Vec2 edges) { return Vec2{std::min(edges.x, 0.0f), std::min(edges.y, 0.0f)}; };
    // The upper left corner is what gets rounded, and a mirrored quad begins at its other end.
    // From 20.3 with a length of -10.2 the left edge is 10.1, rounded to 10; the size is -11, so
    // the origin becomes 21.
    return Affine::Of(Rounded(quad.origin + mirrored({quad.xAxis.x, quad.yAxis.y})) - mirrored(size), 0, size);
}

/// Where a length is cut into its two rims and the middle, as shares of it. Rims that do not fit shrink.
std::array<float, 4> Cuts(float firstRim, float lastRim, float length)
{
    // Rims of 4 and 4 in a length of 10 give 0, 0.4, 0.6 and 1. In a length of 4 the room is 8,
    // both inner cuts fall on 0.5, and the middle is gone.
    const float room = std::max(length, firstRim + lastRim);
    return {0, firstRim / room, 1 - lastRim / room, 1};
}

} // namespace

// Drawing units start at the middle of the frame and count upwards, while pixels count downwards,
// hence the -1.
Painter::Painter(Frame& frame)
    : frame(frame),
      pictures(Service<Pictures>()),
      toPixels(Affine::Of(BoxOf(frame.rect).Center(), 0, {1, -1})),
      clip(frame.rect)
{}

void Painter::Draw(const SpritePtr& sprite, const Affine& place, const Shade& shade)
{
    if (!sprite)
        return;
    // A particle that swells or a limb that stretches is not worth decoding the large size of its whole page.
    const float mostScale = std::max(toPixels.yAxis.Length(), 1.0f);
    if (const Affine quad = QuadOf(sprite->Bounds(), place); SeesQuad(quad))
        Lay(pictures.OfSprite(*sprite, std::min(ScaleOf(*sprite, quad), mostScale)), quad, shade);
}

void Painter::DrawStretched(const SpritePtr& sprite, const Box& box, const Shade& shade, Fill fill)
{
    if (sprite)
        DrawSprite(*sprite, QuadOf(box), shade, fill);
}

void Painter::DrawSprite(const Sprite& sprite, const Affine& quad, const Shade& shade, Fill fill)
{
    if (SeesQuad(quad))
        Lay(pictures.OfSprite(sprite, ScaleOf(sprite, quad)), quad, shade, fill);
}

void Painter::DrawSliced(const SpritePtr& sprite, const Box& box, const Shade& shade)
{
    if (!sprite || !Sees(box))
        return;
    const Bitmap& whole = *pictures.OfSprite(*sprite, toPixels.yAxis.Length());
    if (whole.pixels.empty())
        return;
    // Put on the grid once, before it is cut, so that the nine pieces share their edges.
    const Affine quad = OnGrid(QuadOf(box));
    const Insets& rim = sprite->border;
    // Used with the sprite's size for the source and the box's for the target, so the rims keep
    // their size and the middle stretches. With rims of 4, a sprite 12 wide is cut at 1/3 and 2/3,
    // a box 40 wide at 0.1 and 0.9.
    const auto slice = [&](Vec2 size, int column, int row) {
        const std::array across = Cuts(rim.left, rim.right, size.x);
        const std::array down = Cuts(rim.top, rim.bottom, size.y);
        return Box{{across[column], down[row]}, {across[column + 1], down[row + 1]}};
    };

    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            const Box from = slice(sprite->size, column, row);
            PixelRect source = PixelsOf({from.min * SizeOf(whole), from.max * SizeOf(whole)});
            // Where the rims meet, the pixels at the joint are drawn out.
            source.right = std::max(source.right, source.left + (column == 1));
            source.bottom = std::max(source.bottom, source.top + (row == 1));
            if (!source.IsEmpty())
                LayPiece(pictures.Cropped(whole, source), quad, slice(box.Size(), column, row), shade);
        }
    }
}

void Painter::DrawTiled(const SpritePtr& sprite, const Box& box, const Shade& shade)
{
    // The cross product is the number of pixels in one square unit. Tiles that cover less than a
    // pixel are refused, as the loops would visit more tiles than there are pixels.
    if (!sprite || !Sees(box) || std::abs(Cross(toPixels.xAxis, toPixels.yAxis)) * sprite->size.x * sprite->size.y < 1)
        return;
    // Tiles are counted from the box's upper left corner; only those in sight are visited.
    const Affine tiles = QuadOf({{box.min.x, box.max.y - sprite->size.y}, {box.min.x + sprite->size.x, box.max.y}});
    Clipped(box, [&] {
        const Box count{{}, {box.Size().x / sprite->size.x, box.Size().y / sprite->size.y}};
        // The inverse turns the clip into columns and rows, which are then held within the box. A
        // box 100 wide with tiles of 30 counts 3.33, so columns 0 to 3 are drawn and the clip cuts
        // the last.
        const Box seen = tiles.Inverse() * BoxOf(clip);
        const Vec2 first = count.Nearest(seen.min);
        const Vec2 end = count.Nearest(seen.max);
        for (int row = int(first.y); row < end.y; ++row)
            for (int column = int(first.x); column < end.x; ++column)
                DrawSprite(*sprite, tiles * Affine::Of({float(column), float(row)}), shade, {});
    });
}

void Painter::DrawPanel(const PanelStyle& style, const Box& box, Color tint, Fill fill)
{
    if (!(box.Size().x > 0 && box.Size().y > 0 && fill.amount > 0) || !Sees(box))
        return;
    const Affine quad = OnGrid(QuadOf(box));
    // A panel 8192 pixels high is made at half size, and Lay stretches it over the full quad.
    const float reduction = std::min(LargestPanel / quad.yAxis.Length(), 1.0f);
    const int width = int(std::lround(quad.xAxis.Length() * reduction));
    const int height = int(std::lround(quad.yAxis.Length() * reduction));
    if (width == 0 || height == 0)
        return;
    const float scale = std::min(toPixels.xAxis.Length(), toPixels.yAxis.Length()) * reduction;
    const PanelStyle look = InPixels(style, scale, width, height);
    const float lineWidth = std::max(std::round(HighlightWidth * scale), 1.0f);
    const int cap = CapWidth(look, lineWidth);

    const std::optional<Box> shown = StraightPart(fill);
    // The shortcut needs an upright panel, a fill that a rectangle can show, and more width than
    // the narrow bitmap has. Other panels are made in their own width.
    if (!IsUpright(quad) || !shown || width <= 2 * cap + 1)
        return Lay(pictures.OfPanel(look, std::min(width, int(LargestPanel)), height, lineWidth), quad, {tint}, fill);

    // Two caps and one column between them serve every width.
    const Bitmap& narrow = *pictures.OfPanel(look, 2 * cap + 1, height, lineWidth);
    // With caps of 8 the narrow bitmap is 17 wide. On a panel 200 wide the cuts fall at 8 and 192,
    // and the single middle column is stretched over 184 pixels.
    const std::array from{0, cap, cap + 1, narrow.width};
    const std::array to = Cuts(cap, cap, width);
    const ScopeGuard unclip([this, before = clip] { clip = before; });
    // The fill is cut from the panel as a whole here, because a piece given the fill would apply
    // it to its own length.
    clip = clip.Within(PixelsOf(quad * *shown));
    for (int piece = 0; piece < 3; ++piece)
        LayPiece(pictures.Cropped(narrow, {from[piece], 0, from[piece + 1], height}), quad,
                 {{to[piece], 0}, {to[piece + 1], 1}}, {tint});
}

void Painter::DrawText(const TextBlock& text, Vec2 topLeft, Color tint)
{
    Transformed(Affine::Of(Snapped(topLeft)), 1, [&] {
        // All outlines go first, so that none covers a neighbouring letter.
        if (text.style.outline > 0)
            DrawLetters(text, tint, true);
        DrawLetters(text, tint, false);
    });
}

void Painter::DrawLetters(const TextBlock& text, Color tint, bool outlines)
{
    const TextStyle& style = text.style;
    const float exactSize = style.size * toPixels.yAxis.Length();
    if (!(exactSize >= 1))
        return;
    // Few sizes, so that a text that grows or shrinks finds most of its glyphs ready.
    const float size = std::min(exactSize < 24 ? std::round(exactSize * 2) / 2 : std::round(exactSize), LargestGlyph);
    // The outline keeps its proportion to the letters, in steps of half a pixel and never below
    // one: 1 at a style size of 20 becomes 2 when letters are rendered at 40.
    const float outline = outlines ? std::clamp(std::round(style.outline / style.size * size * 2) / 2, 0.5f, size) : 0;
    // Glyphs can be used just as rendered if the text is upright, scaled alike both ways, not
    // mirrored and below the size limit.
    const bool unwarped = IsUpright(toPixels) && std::abs(toPixels.xAxis.x + toPixels.yAxis.y) < 1e-3f &&
                          toPixels.xAxis.x > 0 && size < LargestGlyph;
    const float reach = 2 * (style.size + style.outline);
    Fonts& fonts = Service<Fonts>();

    for (const Letter& letter : text.letters) {
        if (letter.character <= ' ' || !Sees(Box::Around(letter.pen, {2 * reach, 2 * reach})))
            continue;
        if (letter.sprite) {
            // A picture in the text takes just the tint's alpha, so it keeps its colours, and it
            // gets no outline.
            if (!outlines)
                DrawStretched(letter.sprite, SpriteBox(letter, style.size), {White.Faded(tint.a / 255.0f)});
            continue;
        }
        // At an opacity of 0.5 an opaque outline is faded to 0.25 here and by another 0.5 in Add,
        // so it shows at 0.125 under a letter at 0.5.
        Color color = letter.color * tint;
        // An outline lies under the whole letter, and must be gone before it shows through one that fades.
        if (outlines)
            color = (style.outlineColor * Color{tint.r, tint.g, tint.b})
                        .Faded(std::pow(color.a / 255.0f, 3) * opacity * opacity);
        if (fonts.Find(letter.character, style.bold).colored)
            color = White.Faded(color.a / 255.0f);

        // Half pixels keep the spacing of small letters even.
        const Vec2 pen = toPixels * letter.pen;
        // A pen at 10.3 goes to 10.5: the glyph is rendered half a pixel to the right and laid at
        // 10. So there are at most two renderings for each size.
        const float penX = Rounded(pen, 2).x;
        const float shift = unwarped ? penX - std::floor(penX) : 0;
        const BitmapPtr& glyph = pictures.OfGlyph({letter.character, style.bold, size, outline, shift});
        const Vec2 corner{float(glyph->left), float(glyph->top)};
        if (unwarped) {
            Add(glyph, Affine::Of(Vec2{penX - shift, Rounded(pen).y} + corner), {color});
        } else {
            // Leads from the glyph's pixels to the frame's: the scale undoes the size it was
            // rendered at, and the -1 is there because bitmaps count downwards.
            const Affine glyphPixels = toPixels * Affine::Of(letter.pen, 0, Vec2{1, -1} * (style.size / size));
            Lay(glyph, PartOf(glyphPixels, {corner, corner + SizeOf(*glyph)}), {color});
        }
    }
}

void Painter::Clipped(const Box& box, const std::function<void()>& paint)
{
    const ScopeGuard restore([this, before = clip] { clip = before; });
    // The clip is an upright rectangle of whole pixels, so a turned box clips by the rectangle
    // around it. Nested clips can only shrink it.
    clip = clip.Within(PixelsOf(toPixels * box));
    if (!clip.IsEmpty())
        paint();
}

void Painter::Transformed(const Affine& place, float share, const std::function<void()>& paint)
{
    if (!(share > 0))
        return;
    // The guard puts both values back however the callback ends. Shares above 1 count as 1, so a
    // child is never more opaque than its parent.
    const ScopeGuard restore([this, before = std::pair(toPixels, opacity)] { std::tie(toPixels, opacity) = before; });
    toPixels = toPixels * place;
    opacity *= std::min(share, 1.0f);
    paint();
}

bool Painter::Sees(const Box& box) const
{
    return SeesQuad(QuadOf(box));
}

Vec2 Painter::Snapped(Vec2 point) const
{
    return toPixels.Inverse() * Rounded(toPixels * point);
}

Affine Painter::QuadOf(const Box& box, const Affine& place) const
{
    // The quad begins at the box's upper left corner and its second axis points down, as the rows
    // of a bitmap do.
    return toPixels * place * Affine::Of({box.min.x, box.max.y}, 0, box.Size() * Vec2{1, -1});
}

bool Painter::SeesQuad(const Affine& quad) const
{
    const Box box = quad * UnitSquare;
    // The size test also fails for sizes that are not numbers, which keeps such quads out.
    return box.Overlaps(BoxOf(clip)) && box.Size().x < Farthest && box.Size().y < Farthest;
}

void Painter::LayPiece(const BitmapPtr& bitmap, const Affine& quad, const Box& part, const Shade& shade)
{
    Affine piece = PartOf(quad, part);
    if (IsUpright(quad)) {
        // Both corners are rounded rather than the size, so pieces that meet at 10.4 both end at
        // 10, without gap or overlap.
        const Vec2 corner = Rounded(quad * part.min);
        piece = Affine::Of(corner, 0, Rounded(quad * part.max) - corner);
    }
    Lay(bitmap, piece, shade);
}

void Painter::Lay(const BitmapPtr& bitmap, const Affine& exactQuad, const Shade& shade, Fill fill)
{
    if (bitmap->pixels.empty() || !(fill.amount > 0) || !SeesQuad(exactQuad))
        return;
    const Affine quad = OnGrid(exactQuad);
    if (std::abs(Cross(quad.xAxis, quad.yAxis)) < 1)
        return;
    if (fill.amount < 1) {
        const std::optional<Box> shown = IsUpright(quad) ? StraightPart(fill) : std::nullopt;
        if (!shown)
            return Lay(pictures.Filled(*bitmap, fill), quad, shade);
        const ScopeGuard unclip([this, before = clip] { clip = before; });
        // A straight part of an upright quad needs no new bitmap: the clip is narrowed and the
        // whole is laid. Other fills get a bitmap of their own from Filled.
        clip = clip.Within(PixelsOf(quad * *shown));
        return Lay(bitmap, quad, shade);
    }

    // Whole pixels are split off, so the shape handed to Warped holds no more than the fraction
    // and is the same wherever the quad lies.
    const Vec2 anchor = Rounded(quad.origin);
    const Affine shape{quad.xAxis / bitmap->width, quad.yAxis / bitmap->height, quad.origin - anchor};
    const bool ownSize = std::abs(shape.xAxis.x) == 1 && std::abs(shape.yAxis.y) == 1;
    // Bitmaps in their own size, mirrored or not, and single columns such as a panel's middle are
    // laid directly. So is one for which Warped returns null.
    const bool cheapAsItIs = IsUpright(shape) && (ownSize || bitmap->width == 1);
    if (const BitmapPtr* copy = cheapAsItIs ? nullptr : pictures.Warped(*bitmap, quad.xAxis, quad.yAxis, shape))
        Add(*copy, Affine::Of(anchor + Vec2{float((*copy)->left), float((*copy)->top)}), shade);
    else
        Add(bitmap, Affine::Of(anchor) * shape, shade);
}

void Painter::Add(const BitmapPtr& bitmap, const Affine& place, Shade shade)
{
    // Opacity is applied here because all stamps pass through this method; callers pass a shade
    // without it. Stamps that would change no pixel are dropped below.
    if (opacity < 1)
        shade.tint = shade.tint.Faded(opacity);
    const PixelRect area = AreaOf(*bitmap, place).Within(clip);
    if (shade.tint.a > 0 && !area.IsEmpty())
        frame.stamps.push_back({bitmap, place, area, shade});
}

} // namespace engine
