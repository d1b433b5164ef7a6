#include "engine/draw/pictures.h"

#include "engine/asset/assets.h"
#include "engine/draw/raster.h"
#include "engine/scene/scene.h"

#include <mutex>

namespace engine {
namespace {

// No test tells how much memory the rules of this file save: bench/running.sh measures it.
constexpr size_t Megabyte = 1 << 20;
constexpr int Second = 60;

constexpr CacheLimits ForPages{5 * Megabyte, 1 * Second};
/// The first frame of a scene cuts sprites from dozens of pages, which must not all be held until it ends.
constexpr size_t MostPageBytesInAFrame = 10 * Megabyte;
/// An ordinary frame has time for one large page or some small ones, so that a picture that changes doesn't blink.
constexpr size_t EnoughDecodedInAFrame = Megabyte / 2;
constexpr size_t MostAwaitedPages = 2;
/// In art pixels. A sprite as wide as this is a backdrop or a cover, and would leave a hole if it came late.
constexpr float LeastWidthOfBackdrop = 900;
constexpr CacheLimits ForOriginals{24 * Megabyte, 60 * Second};
constexpr CacheLimits ForPieces{4 * Megabyte, 30 * Second};
constexpr CacheLimits ForFills{1 * Megabyte, 1 * Second};
// These two only fill up in a large window or under a close camera, where the whole map needs them.
constexpr CacheLimits ForLargeOriginals{48 * Megabyte, 60 * Second};
constexpr CacheLimits ForWarps{48 * Megabyte, 1 * Second};
/// Beyond this, only shapes that stay as they are for some frames get a warped copy.
constexpr size_t BytesForPassingWarps = 8 * Megabyte;
/// The poses of one large turning picture would take the room of all the small limbs, and still be too few to help.
constexpr size_t LargestPassingWarp = Megabyte / 4;
constexpr int FramesOfSteadyShape = 8;
constexpr size_t RememberedRequests = 1 << 14;

/// A sprite is rather enlarged by this much than taken from the next bigger size.
constexpr float MostEnlargement = 1.15f;
/// Each level has twice the size of the one below; level 0 is art pixels.
constexpr int LowestLevel = -5;
constexpr int HighestLevel = 1;
constexpr int LargeZoom = 2;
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

size_t BytesOf(const PixelRect& rect)
{
    return size_t(rect.Width()) * rect.Height() * sizeof(Pixel);
}

const BitmapPtr& MadeOnce(Cache<BitmapPtr>& cache, const CacheKey& key, auto make)
{
    if (const BitmapPtr* known = cache.Find(key))
        return *known;
    const BitmapPtr bitmap = Finish(make());
    return cache.Add(key, bitmap, BytesOf(bitmap->Rect()));
}

bool IsReady(const auto& future)
{
    return future.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

std::string FileOf(const std::string& page, int zoom)
{
    return fmt::format("{}@{}x.png", page, zoom);
}

PixelRect PartOfPage(const Sprite& sprite, int zoom)
{
    const Vec2 from = sprite.corner * zoom;
    const Vec2 to = from + sprite.size * zoom;
    return {int(from.x), int(from.y), int(to.x), int(to.y)};
}

std::optional<PictureFile> DecodePage(const std::string& file, std::optional<std::string_view> bytes)
{
    try {
        if (!bytes)
            throw DataError("{}: no mounted pack has this file", file);
        return PictureFile(*bytes, file);
    } catch (const DataError& error) {
        LogError("{}", error.what());
        return std::nullopt;
    }
}

} // namespace

Pictures::Pictures()
    : assets(Service<Assets>()),
      pages(ForPages),
      originals(ForOriginals),
      largeOriginals(ForLargeOriginals),
      pieces(ForPieces),
      fills(ForFills),
      warps(ForWarps),
      requests(RememberedRequests)
{
    Service<Scene>().onUnloading.Listen(*this, [this] {
        sceneHasChanged = true;
        GiveUpPrepared();
    });
}

const BitmapPtr& Pictures::OfSprite(const Sprite& sprite, float pixelsPerArtPixel)
{
    const int level = std::clamp(std::ilogb(pixelsPerArtPixel * 2 / MostEnlargement), LowestLevel, HighestLevel);
    // Not before they are wanted, or the cache would give them up for those that are being drawn.
    if (const auto prepared = preparedPages.find(sprite.page); prepared != preparedPages.end())
        KeepPrepared(preparedPages.extract(prepared).mapped().get());
    const bool staysSmall =
        level == HighestLevel && (!HasLargeSize(sprite) || (decodesInBackground && !IsLargeSizeAtHand(sprite)));
    const int levelAtHand = staysSmall ? 0 : level;
    static const BitmapPtr nothing = Finish({});
    if (!HasToWait(sprite, levelAtHand))
        return AtLevel(sprite, levelAtHand);
    frameIsIncomplete = true;
    return nothing;
}

bool Pictures::HasToWait(const Sprite& sprite, int level)
{
    const bool isFirstOfScene = frame == 0 || sceneHasChanged;
    if (!decodesInBackground || isFirstOfScene || sprite.loose || level == HighestLevel ||
        sprite.size.x >= LeastWidthOfBackdrop)
        return false;
    for (int source = level; source <= 0; ++source)
        if (originals.Find({SpriteKind, sprite.id, source}))
            return false;
    const CacheKey key = PageKey(sprite, 1);
    if (pages.Find(key))
        return false;

    if (awaitedPages.contains(key))
        return true;
    if (decodedInFrame < EnoughDecodedInAFrame)
        return false;
    if (awaitedPages.size() < MostAwaitedPages)
        awaitedPages[key] = Decode(sprite, 1, std::launch::async);
    return true;
}

bool Pictures::HasLargeSize(const Sprite& sprite)
{
    return largeOriginals.Find({SpriteKind, sprite.id, HighestLevel}) || assets.Bytes(FileOf(sprite.page, LargeZoom));
}

const BitmapPtr& Pictures::AtLevel(const Sprite& sprite, int level)
{
    if (sprite.loose && level >= 0)
        return sprite.loose;
    return MadeOnce(level == HighestLevel ? largeOriginals : originals, {SpriteKind, sprite.id, level}, [&] {
        if (level < 0)
            return AtLevel(sprite, level + 1)->Halved();
        // The other size stands in for a page that is broken.
        const int wanted = level + 1;
        const int zoom = PageOf(sprite, wanted) ? wanted : LargeZoom / wanted;
        const PixelRect part = PartOfPage(sprite, zoom);
        const Page page = PageOf(sprite, zoom);
        // A page that holds nothing else is not wanted again.
        if (page && page->Rect() == part)
            pages.Drop(PageKey(sprite, zoom));
        return page ? page->Cut(part) : Bitmap();
    });
}

const Pictures::Page& Pictures::PageOf(const Sprite& sprite, int zoom)
{
    const CacheKey key = PageKey(sprite, zoom);
    if (const Page* known = pages.Find(key))
        return *known;
    const Page& page = Keep(key, Decode(sprite, zoom, std::launch::deferred).get());
    decodedInFrame += page ? BytesOf(page->Rect()) : 0;
    return page;
}

bool Pictures::IsLargeSizeAtHand(const Sprite& sprite)
{
    if (sprite.loose || largeOriginals.Find({SpriteKind, sprite.id, HighestLevel}) ||
        pages.Find(PageKey(sprite, LargeZoom)))
        return true;
    if (!comingPage.valid() && !pageHasJustCome) {
        comingKey = PageKey(sprite, LargeZoom);
        comingPage = Decode(sprite, LargeZoom, std::launch::async);
    }
    return false;
}

CacheKey Pictures::PageKey(const Sprite& sprite, int zoom)
{
    return {pageIds.try_emplace(sprite.page, pageIds.size()).first->second, zoom};
}

std::future<Pictures::Page> Pictures::Decode(const Sprite& sprite, int zoom, std::launch how)
{
    if (zoom == LargeZoom)
        pages.MakeRoom();
    else if (pages.BytesHeld() > MostPageBytesInAFrame)
        pages = Cache<Page>(ForPages);
    const std::string file = FileOf(sprite.page, zoom);
    return std::async(how, DecodePage, file, assets.Bytes(file));
}

const Pictures::Page& Pictures::Keep(const CacheKey& key, const Page& page)
{
    return pages.Add(key, page, page ? BytesOf(page->Rect()) : 0);
}

const BitmapPtr& Pictures::OfGlyph(const GlyphLook& look)
{
    Fonts& fonts = Service<Fonts>();
    const CacheKey key{
        GlyphKind,          int32_t(look.character),         look.bold, Number(look.size), Number(look.outline),
        Number(look.shift), int32_t(fonts.CurrentTypeface())};
    return MadeOnce(pieces, key, [&] { return fonts.Render(look); });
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
    return MadeOnce(pieces, key, [&] {
        decodedInFrame = EnoughDecodedInAFrame;
        return RenderPanel(style, width, height, lineWidth);
    });
}

const BitmapPtr& Pictures::Cropped(const Bitmap& bitmap, const PixelRect& rect)
{
    return MadeOnce(pieces, {CroppedKind, bitmap.id, rect.left, rect.top, rect.right, rect.bottom},
                    [&] { return bitmap.Cropped(rect); });
}

const BitmapPtr& Pictures::Filled(const Bitmap& bitmap, Fill fill)
{
    const auto step = static_cast<int32_t>(std::lrint(fill.amount * FillSteps));
    return MadeOnce(fills, {FilledKind, bitmap.id, int32_t(fill.kind), step},
                    [&] { return engine::Filled(bitmap, {fill.kind, float(step) / FillSteps}); });
}

const BitmapPtr* Pictures::Warped(const Bitmap& bitmap, Vec2 upperEdge, Vec2 leftEdge, const Affine& place)
{
    const CacheKey key{WarpedKind,         bitmap.id,          Number(upperEdge.x),    Number(upperEdge.y),
                       Number(leftEdge.x), Number(leftEdge.y), Number(place.origin.x), Number(place.origin.y)};
    if (const BitmapPtr* known = warps.Find(key))
        return known;

    const size_t hash = CacheKeyHash()(key);
    Request& request = requests[hash % requests.size()];
    const bool askedBefore = request.hash == hash;
    request = {hash, askedBefore && frame - request.lastFrame <= 1 ? request.steadySince : frame, frame};

    // Were there more poses than room, each would push out the one that is needed next; so a full cache takes no more.
    const bool isSteady = frame - request.steadySince >= FramesOfSteadyShape;
    const size_t bytes = BytesOf(AreaOf(bitmap, place));
    if (!askedBefore || (!isSteady && bytes > LargestPassingWarp) ||
        warps.BytesHeld() + bytes > (isSteady ? ForWarps.bytes : BytesForPassingWarps))
        return nullptr;
    return &MadeOnce(warps, key, [&] { return Warp(bitmap, place); });
}

void Pictures::Prepare(std::string_view atlas)
{
    if (!decodesInBackground)
        return;
    if (std::exchange(preparedAtlas, atlas) != atlas)
        GiveUpPrepared();
    std::map<std::string, std::map<int32_t, PixelRect>> wanted;
    for (const std::string& name : SpriteNamesIn(atlas)) {
        const SpritePtr sprite = FindSprite({std::string(atlas), name});
        if (!originals.Find({SpriteKind, sprite->id, 0}) && !preparedPages.contains(sprite->page))
            wanted[sprite->page][sprite->id] = PartOfPage(*sprite, 1);
    }
    for (const auto& [page, parts] : wanted) {
        const std::string file = FileOf(page, 1);
        preparedPages[page] = std::async(std::launch::async, [file, bytes = assets.Bytes(file), parts = parts,
                                                              preparation = preparation.get_token()] {
            // One at a time, as each holds a whole page beside the sprites that it cuts from it.
            static std::mutex turn;
            const std::lock_guard lock(turn);
            CutSprites sprites;
            if (preparation.stop_requested())
                return sprites;
            if (const Page decoded = DecodePage(file, bytes))
                for (const auto& [id, part] : parts)
                    sprites[id] = Finish(decoded->Cut(part));
            return sprites;
        });
    }
}

void Pictures::GiveUpPrepared()
{
    preparation.request_stop();
    preparedPages.clear();
    preparation = {};
}

void Pictures::KeepPrepared(const CutSprites& sprites)
{
    for (const auto& [id, bitmap] : sprites)
        originals.Add({SpriteKind, id, 0}, bitmap, BytesOf(bitmap->Rect()));
}

void Pictures::Forget(std::string_view atlas)
{
    // Pages and warped copies need no help: they go within seconds once nothing asks for them.
    for (const std::string& name : SpriteNamesIn(atlas)) {
        const SpritePtr sprite = FindSprite({std::string(atlas), name});
        preparedPages.erase(sprite->page);
        for (int level = LowestLevel; level <= HighestLevel; ++level)
            (level == HighestLevel ? largeOriginals : originals).Drop({SpriteKind, sprite->id, level});
    }
}

void Pictures::EndFrame()
{
    ++frame;
    pages.EndFrame();
    for (Cache<BitmapPtr>* cache : {&originals, &largeOriginals, &pieces, &fills, &warps}) {
        if (sceneHasChanged)
            cache->MakeRoom();
        cache->EndFrame();
    }
    sceneHasChanged = false;

    incompleteFrames += std::exchange(frameIsIncomplete, false);
    decodedInFrame = 0;
    for (auto& [key, page] : awaitedPages)
        if (IsReady(page))
            Keep(key, page.get());
    std::erase_if(awaitedPages, [](const auto& entry) { return !entry.second.valid(); });

    pageHasJustCome = comingPage.valid() && IsReady(comingPage);
    if (pageHasJustCome)
        Keep(comingKey, comingPage.get());
}

} // namespace engine
