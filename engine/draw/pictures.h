#pragma once

#include "engine/app/ref.h"
#include "engine/draw/cache.h"
#include "engine/draw/fonts.h"
#include "engine/draw/shapes.h"
#include "engine/draw/sprite.h"

#include <future>
#include <stop_token>

namespace engine {

class Assets;

/// Makes the bitmaps that frames are put together from, each once, and keeps them while there is room.
/// After a change of scene, all that the next frame does not show is let go.
/// What it hands out by reference stays until `EndFrame`.
class Pictures : public Mortal {
public:
    Pictures();
    ~Pictures() { GiveUpPrepared(); }

    /// The sprite in the size best fit to be drawn at this scale. Empty while it waits for `decodesInBackground`.
    const BitmapPtr& OfSprite(const Sprite& sprite, float pixelsPerArtPixel);
    const BitmapPtr& OfGlyph(const GlyphLook& look);
    const BitmapPtr& OfPanel(const PanelStyle& styleInPixels, int width, int height, float lineWidth);
    const BitmapPtr& Cropped(const Bitmap& bitmap, const PixelRect& rect);
    const BitmapPtr& Filled(const Bitmap& bitmap, Fill fill);

    /// A scaled or turned copy; `upperEdge` and `leftEdge` are the bitmap's edges at `place`, in steps of half a pixel.
    /// None the first time, as particles and tweens seldom come back to a shape, and none while there is no room.
    const BitmapPtr* Warped(const Bitmap& bitmap, Vec2 upperEdge, Vec2 leftEdge, const Affine& place);

    /// With `decodesInBackground`, other threads start on an atlas that will soon be drawn, a page each. What has not
    /// been drawn by the next change of scene, or once another atlas is prepared, is given up.
    void Prepare(std::string_view atlas);
    /// Frees the sprites of an atlas that will not be drawn for a long time. Not while a frame is being composed.
    void Forget(std::string_view atlas);
    /// Of sprites in all their sizes.
    size_t BytesHeld() const { return originals.BytesHeld() + largeOriginals.BytesHeld(); }

    void EndFrame();

    /// A large page takes several frames to decode. With this, the small one stands in meanwhile; and where a frame
    /// wants many new pages at once, as a popup does, most of their sprites appear a frame or two later. Play stays
    /// smooth, but pictures are no longer the same from run to run.
    bool decodesInBackground = false;
    /// How many frames have lacked a sprite that was still being decoded.
    int64_t incompleteFrames = 0;

private:
    using Page = std::optional<PictureFile>; ///< None if its file is missing or broken.

    using CutSprites = std::map<int32_t, BitmapPtr>; ///< By their ids, in the small size.

    /// A warped copy that was wanted and not there.
    struct Request {
        size_t hash = 0;
        int64_t steadySince = 0; ///< It has been wanted in every frame from this one to the last.
        int64_t lastFrame = 0;
    };

    const BitmapPtr& AtLevel(const Sprite& sprite, int level);
    const Page& PageOf(const Sprite& sprite, int zoom);
    /// Waits only for the page that is being decoded, as that reads the packs.
    void GiveUpPrepared();
    void KeepPrepared(const CutSprites& sprites);
    /// Wide backdrops come only in the small size.
    bool HasLargeSize(const Sprite& sprite);
    /// If not, its page will soon be.
    bool IsLargeSizeAtHand(const Sprite& sprite);
    /// If so, its small page is left to another thread.
    bool HasToWait(const Sprite& sprite, int level);
    CacheKey PageKey(const Sprite& sprite, int zoom);
    std::future<Page> Decode(const Sprite& sprite, int zoom, std::launch how);
    const Page& Keep(const CacheKey& key, const Page& page);

    const Assets& assets; ///< Asked for first, so that the files' bytes outlive the decoding.
    std::string preparedAtlas;
    std::stop_source preparation;
    std::map<std::string, std::future<CutSprites>> preparedPages;
    std::map<CacheKey, std::future<Page>> awaitedPages; ///< Small ones, whose sprites are not drawn meanwhile.
    bool frameIsIncomplete = false;
    size_t decodedInFrame = 0; ///< Bytes of pages. A panel, as the frames of an opening popup make them, counts as all.
    std::future<Page> comingPage;
    CacheKey comingKey{};
    bool pageHasJustCome = false; ///< The next one waits a frame, so that this one can make room for it by then.

    Cache<Page> pages;          ///< Only needed to cut sprites from, which tend to be wanted together.
    Cache<BitmapPtr> originals; ///< Sprites as they were drawn, and halved.
    Cache<BitmapPtr> largeOriginals;
    Cache<BitmapPtr> pieces; ///< Glyphs, panels and slices.
    Cache<BitmapPtr> fills;
    Cache<BitmapPtr> warps;
    std::unordered_map<std::string, int32_t> pageIds;
    std::vector<Request> requests; ///< By their hash; the newer overwrite the older.
    int64_t frame = 0;
    bool sceneHasChanged = false;
};

} // namespace engine
