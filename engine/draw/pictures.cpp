#include "engine/draw/pictures.h"

#include "engine/asset/assets.h"
#include "engine/draw/raster.h"

namespace engine {
namespace {

constexpr size_t Megabyte = 1 << 20;
constexpr size_t BytesForOriginals = 12 * Megabyte;
constexpr size_t BytesForCopies = 16 * Megabyte;
/// A decoded page is only needed to cut sprites from, and they tend to be wanted together.
constexpr int FramesToKeepPages = 90;
constexpr int FramesToKeepOriginals = 120;
constexpr size_t RememberedRequests = 1 << 14;
constexpr float MostPixelsOfCopy = 2560 * 1440;

/// A sprite is rather enlarged by this much than taken from the next bigger size.
constexpr float MostEnlargement = 1.15f;
/// Each level has twice the size of the one below; level 0 is art pixels.
constexpr int LowestLevel = -5;
constexpr int HighestLevel = 1;
constexpr int FillSteps = 360;

enum Kind : int32_t { SpriteKind, GlyphKind, PanelKind, CroppedKind, FilledKind, WarpedKind };

int32_t Number(float value)
{
    return static_cast<int32_t>(std::lrint(value * 4));
}

int32_t Number(Color color)
{
    return std::bit_cast<int32_t>(color);
}

const BitmapPtr& MadeOnce(Cache<BitmapPtr>& cache, const CacheKey& key, auto make)
{
    if (const BitmapPtr* known = cache.Find(key))
        return *known;
    auto bitmap = std::make_shared<const Bitmap>(make());
    const size_t bytes = bitmap->pixels.size() * sizeof(Pixel);
    return cache.Add(key, std::move(bitmap), bytes);
}

Bitmap DecodePage(const std::string& file)
{
    try {
        const auto bytes = Service<Assets>().Bytes(file);
        if (!bytes)
            throw DataError("{}: no mounted pack has this file", file);
        return Bitmap::Decode(*bytes, file);
    } catch (const DataError& error) {
        LogError("{}", error.what());
        return {};
    }
}

} // namespace

Pictures::Pictures()
    : pages(0, FramesToKeepPages),
      originals(BytesForOriginals, FramesToKeepOriginals),
      copies(BytesForCopies, 1),
      askedFor(RememberedRequests)
{}

const BitmapPtr& Pictures::OfSprite(const Sprite& sprite, float pixelsPerArtPixel)
{
    const int level = std::clamp(std::ilogb(pixelsPerArtPixel * 2 / MostEnlargement), LowestLevel, HighestLevel);
    return AtLevel(sprite, level);
}

const BitmapPtr& Pictures::AtLevel(const Sprite& sprite, int level)
{
    if (sprite.loose && level >= 0)
        return sprite.loose;
    return MadeOnce(originals, {SpriteKind, sprite.id, level}, [&] {
        if (level < 0)
            return AtLevel(sprite, level + 1)->Halved();
        // The other size stands in for a page that is broken.
        const int wanted = level + 1;
        const int zoom = Page(sprite.page, wanted).pixels.empty() ? 3 - wanted : wanted;
        const Vec2 from = sprite.corner * zoom;
        const Vec2 to = from + sprite.size * zoom;
        return Page(sprite.page, zoom).Cropped({int(from.x), int(from.y), int(to.x), int(to.y)});
    });
}

const Bitmap& Pictures::Page(const std::string& name, int zoom)
{
    const int32_t id = pageIds.try_emplace(name, pageIds.size()).first->second;
    return *MadeOnce(pages, {id, zoom}, [&] { return DecodePage(fmt::format("{}@{}x.png", name, zoom)); });
}

const BitmapPtr& Pictures::OfGlyph(const GlyphLook& look)
{
    const CacheKey key{GlyphKind,         int32_t(look.character), look.bold,
                       Number(look.size), Number(look.outline),    Number(look.shift)};
    return MadeOnce(copies, key, [&] { return Service<Fonts>().Render(look); });
}

const BitmapPtr& Pictures::OfPanel(const PanelStyle& style, int width, int height, float lineWidth)
{
    const CacheKey key{PanelKind,
                       width,
                       height,
                       Number(lineWidth),
                       Number(style.color),
                       Number(style.bottomColor.value_or(style.color)),
                       Number(style.radius),
                       Number(style.outline),
                       Number(style.outlineColor),
                       Number(style.highlight)};
    return MadeOnce(copies, key, [&] { return RenderPanel(style, width, height, lineWidth); });
}

const BitmapPtr& Pictures::Cropped(const Bitmap& bitmap, const PixelRect& rect)
{
    return MadeOnce(copies, {CroppedKind, bitmap.id, rect.left, rect.top, rect.right, rect.bottom},
                    [&] { return bitmap.Cropped(rect); });
}

const BitmapPtr& Pictures::Filled(const Bitmap& bitmap, Fill fill)
{
    const auto step = static_cast<int32_t>(std::lrint(fill.amount * FillSteps));
    return MadeOnce(copies, {FilledKind, bitmap.id, int32_t(fill.kind), step},
                    [&] { return engine::Filled(bitmap, {fill.kind, float(step) / FillSteps}); });
}

const BitmapPtr* Pictures::Warped(const Bitmap& bitmap, Vec2 upperEdge, Vec2 leftEdge, const Affine& place)
{
    const CacheKey key{WarpedKind,         bitmap.id,          Number(upperEdge.x),    Number(upperEdge.y),
                       Number(leftEdge.x), Number(leftEdge.y), Number(place.origin.x), Number(place.origin.y)};
    if (const BitmapPtr* known = copies.Find(key))
        return known;

    const PixelRect area = AreaOf(bitmap, place);
    const size_t hash = CacheKeyHash()(key);
    if (float(area.Width()) * area.Height() > MostPixelsOfCopy ||
        std::exchange(askedFor[hash % askedFor.size()], hash) != hash)
        return nullptr;
    return &MadeOnce(copies, key, [&] { return Warp(bitmap, place); });
}

void Pictures::EndFrame()
{
    for (Cache<BitmapPtr>* cache : {&pages, &originals, &copies})
        cache->EndFrame();
}

} // namespace engine
