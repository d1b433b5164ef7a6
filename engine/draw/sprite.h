#pragma once

#include "engine/app/geometry.h"
#include "engine/draw/bitmap.h"

namespace engine {

/// Pictures are measured in art pixels. One is a unit of the canvas; this many are a unit of the world.
constexpr float PixelsPerUnit = 200;

/// One picture of an atlas. Its pixels are decoded when it is first drawn.
struct Sprite {
    std::string name;
    Vec2 size;
    Vec2 pivot;    ///< From its lower left corner.
    Insets border; ///< The rim that keeps its size when the sprite is sliced.

    std::string page; ///< The start of the names of its page's files: "AtlasUI-0".
    Vec2 corner;      ///< Its upper left one, from that of the page.
    BitmapPtr loose;  ///< In place of a page, for a sprite of no atlas.
    int32_t id = NewPictureId();

    /// Where it lies when its pivot is at the origin.
    Box Bounds() const { return {-pivot, size - pivot}; }
};

/// Keeps the sprite's atlas alive.
using SpritePtr = std::shared_ptr<const Sprite>;

/// How files name a sprite: "AtlasUI/icon_coin", "notice.png" for a picture that belongs to no atlas, or "" for none.
struct SpriteName {
    std::string atlas;
    std::string name;

    static std::optional<SpriteName> Parse(std::string_view text);
    std::string ToString() const;

    bool operator==(const SpriteName&) const = default;
};

/// Loads the atlas or the picture if need be. An empty name gives none; a missing sprite is an error and gives none.
SpritePtr FindSprite(const SpriteName& name);
/// Knows only those of atlases, as players' texts can name sprites too.
bool HasSprite(const SpriteName& name);
std::vector<std::string> SpriteNamesIn(std::string_view atlas);

/// A sprite from the bytes of a PNG or JPEG file; none if they are no picture.
SpritePtr DecodeSprite(std::string_view bytes);

} // namespace engine
