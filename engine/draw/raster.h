#pragma once

#include "engine/draw/frame.h"

namespace engine {

/// Pixels to draw on, which belong to a bitmap or a window.
struct RasterTarget {
    Pixel* pixels;
    ptrdiff_t stride; ///< In pixels from one row to the next.
};

/// Draws a part of the frame with the processor alone.
void Rasterize(const Frame& frame, const PixelRect& part, RasterTarget target);
Bitmap Rasterize(const Frame& frame);

/// A copy with the very pixels that a stamp of the bitmap at this place would lay down.
Bitmap Warp(const Bitmap& bitmap, const Affine& place);

} // namespace engine
