#pragma once

#include "engine/draw/frame.h"
#include "engine/draw/shapes.h"
#include "engine/draw/sprite.h"
#include "engine/draw/text.h"

#include <functional>

namespace engine {

class Pictures;

/// Takes down what a frame shows, back to front. All measures are art pixels in the space of the object being drawn.
class Painter {
public:
    /// At first, measures are the frame's pixels from its middle.
    explicit Painter(Frame& frame);

    /// At its own size, with its pivot at the origin of `place`.
    void Draw(const SpritePtr& sprite, const Affine& place = {}, const Shade& shade = {});
    void DrawStretched(const SpritePtr& sprite, const Box& box, const Shade& shade = {}, Fill fill = {});
    void DrawSliced(const SpritePtr& sprite, const Box& box, const Shade& shade = {});
    void DrawTiled(const SpritePtr& sprite, const Box& box, const Shade& shade = {});
    void DrawPanel(const PanelStyle& style, const Box& box, Color tint = White, Fill fill = {});
    /// `topLeft` is the corner of the block's `Size()`.
    void DrawText(const TextBlock& text, Vec2 topLeft, Color tint = White);

    /// What `paint` draws shows only inside the box.
    void Clipped(const Box& box, const std::function<void()>& paint);
    /// What `paint` draws is moved by `place` and keeps this share of its opacity.
    void Transformed(const Affine& place, float share, const std::function<void()>& paint);

    /// False if nothing drawn inside the box would show.
    bool Sees(const Box& box) const;
    /// The nearest point that lies on a corner of the frame's pixels.
    Vec2 Snapped(Vec2 point) const;

private:
    /// A quad takes the unit square to the pixels that a box covers, and (0, 0) to the box's upper left corner.
    Affine QuadOf(const Box& box, const Affine& place = {}) const;
    bool SeesQuad(const Affine& quad) const;
    void DrawSprite(const Sprite& sprite, const Affine& quad, const Shade& shade, Fill fill);
    void DrawLetters(const TextBlock& text, Color tint, bool outlines);
    /// Stretches the bitmap over the quad.
    void Lay(const BitmapPtr& bitmap, const Affine& quad, const Shade& shade, Fill fill = {});
    /// Over a part of the quad, given in the unit square; parts that meet leave no seam.
    void LayPiece(const BitmapPtr& bitmap, const Affine& quad, const Box& part, const Shade& shade);
    void Add(const BitmapPtr& bitmap, const Affine& place, Shade shade);

    Frame& frame;
    Pictures& pictures;
    Affine toPixels;
    PixelRect clip;
    float opacity = 1;
};

} // namespace engine
