#pragma once

#include "engine/draw/drawable.h"

namespace engine {

/// Shows one sprite with its pivot at the object's origin, or a field of them around it.
class SpriteRenderer : public Drawable {
public:
    void Draw(Painter& painter) const override;
    std::optional<Box> Bounds() const override;

    SpriteName sprite;
    Color tint;
    float flash = 0; ///< From 0 to 1: how far it is filled with white.
    bool additive = false;
    bool flipX = false;
    bool flipY = false;
    std::optional<Vec2> tiled; ///< The size, in world units, over which the sprite is repeated.
    FIELDS(order, sprite, tint, flash, additive, flipX, flipY, tiled)

private:
    /// So that a sprite that does not exist is an error even where nothing is ever drawn.
    void OnStarted() override { Found(); }

    const SpritePtr& Found() const;
    Affine Flip() const;

    mutable SpriteName foundName;
    mutable SpritePtr found;
};

} // namespace engine
