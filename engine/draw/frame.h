#pragma once

#include "engine/app/geometry.h"
#include "engine/draw/bitmap.h"

namespace engine {

/// How a sprite's colours are changed.
struct Shade {
    Color tint;
    float flash = 0; ///< From 0 to 1: how far it is filled with white.
    bool additive = false;

    bool operator==(const Shade&) const = default;
};

/// One bitmap laid onto the picture: sprites, panels and letters all come down to these.
struct Stamp {
    BitmapPtr bitmap;
    Affine place;   ///< From the bitmap's pixels to the picture's.
    PixelRect area; ///< The pixels it may change.
    Shade shade;

    bool operator==(const Stamp&) const = default;
};

/// All that one picture shows, back to front over black.
struct Frame {
    PixelRect rect;
    std::vector<Stamp> stamps;

    /// Holds every pixel that may differ from the earlier frame's; empty if nothing visible has changed.
    PixelRect ChangeSince(const Frame& earlier) const;
};

inline bool IsUpright(const Affine& place)
{
    return place.xAxis.y == 0 && place.yAxis.x == 0;
}

/// The pixels that a bitmap touches at this place.
PixelRect AreaOf(const Bitmap& bitmap, const Affine& place);

} // namespace engine
