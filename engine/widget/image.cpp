/*
 * Draws one sprite in the object's rectangle and, during a cross-fade, the former one under it.
 * SetSprite ends a running fade before it swaps the sprite, and CrossFade starts its routine only
 * after that. The routine raises `fadeShare`, which Draw uses to weigh the two.
 */
#include "engine/widget/image.h"

#include "engine/app/format.h"
#include "engine/app/world.h"
#include "engine/scene/template.h"

namespace engine {

COMPONENT(Image);

void Image::OnCreated()
{
    Graphic::OnCreated();
    SetSprite(firstSprite);
}

void Image::SetSprite(SpritePtr newSprite)
{
    fade.Stop();
    if (std::exchange(sprite, newSprite) != newSprite)
        Area().ContentChanged();
}

RoutineHandle Image::CrossFade(SpritePtr to, double seconds)
{
    // Copied first, as SetSprite overwrites it.
    const SpritePtr former = sprite;
    SetSprite(std::move(to));
    return fade.Restart(FadeFrom(former, seconds));
}

Routine Image::FadeFrom(SpritePtr former, double seconds)
{
    fading = std::move(former);
    // Also runs if the coroutine is destroyed midway, so the new sprite does not stay half faded.
    const ScopeGuard finish([this] {
        fading = nullptr;
        fadeShare = 1;
    });
    // With 0.4 seconds and frames of 0.1, the shares are 0, 0.25, 0.5 and 0.75. With 0 seconds the
    // loop is skipped, so nothing is divided by zero.
    for (double passed = 0; passed < seconds; passed += Time().Delta()) {
        fadeShare = passed / seconds;
        co_await NextFrame();
    }
}

void Image::Draw(Painter& painter) const
{
    Paint(painter, fading, 1 - fadeShare);
    Paint(painter, sprite, fadeShare);
}

void Image::Paint(Painter& painter, const SpritePtr& shown, float opacity) const
{
    if (!shown)
        return;
    Shade faded = shade;
    faded.tint = shade.tint.Faded(opacity);
    const Box box = Area().Bounds();
    switch (mode) {
    case Mode::KeepAspect: {
        // A sprite of 50 by 50 in a box of 200 by 100 gets the smaller of 4 and 2, and so is drawn
        // 100 by 100.
        const float scale = std::min(box.Size().x / shown->size.x, box.Size().y / shown->size.y);
        return painter.DrawStretched(shown, Box::Around(box.Center(), shown->size * scale), faded, fill);
    }
    case Mode::Simple: return painter.DrawStretched(shown, box, faded, fill);
    case Mode::Sliced: return painter.DrawSliced(shown, box, faded);
    case Mode::Tiled: return painter.DrawTiled(shown, box, faded);
    }
}

std::string Image::State() const
{
    if (!sprite)
        return "";
    return fill.amount < 1 ? Format("{0} {1:0.#}%", sprite->name, fill.amount * 100) : sprite->name;
}

} // namespace engine
