/*
 * Draws one sprite, or a field of them, mirrored about the origin. Drawing and untiled bounds
 * share one cached lookup.
 */
#include "engine/draw/sprite_renderer.h"

#include "engine/scene/template.h"

namespace engine {

COMPONENT(SpriteRenderer);

void SpriteRenderer::Draw(Painter& painter) const
{
    const Shade shade{tint, flash, additive};
    if (tiled)
        painter.Transformed(Flip(), 1, [&] { painter.DrawTiled(Found(), *Bounds(), shade); });
    else
        painter.Draw(Found(), Flip(), shade);
}

std::optional<Box> SpriteRenderer::Bounds() const
{
    if (tiled)
        return Box::Around({}, *tiled * PixelsPerUnit);
    return Found() ? Flip() * found->Bounds() : Box{};
}

const SpritePtr& SpriteRenderer::Found() const
{
    // The name is stored before the result, so a lookup that gave none is not repeated until
    // `sprite` changes.
    if (foundName != sprite)
        found = FindSprite(foundName = sprite);
    return found;
}

Affine SpriteRenderer::Flip() const
{
    return Affine::Of({}, 0, {flipX ? -1.0f : 1.0f, flipY ? -1.0f : 1.0f});
}

} // namespace engine
