#pragma once

#include "engine/widget/graphic.h"

namespace engine {

/// Shows a sprite in its rectangle. A rectangle that fits its content takes the sprite's own size.
class Image final : public Graphic, public Content, public Inspectable {
public:
    enum class Mode { KeepAspect, Simple, Sliced, Tiled };

    /// None shows nothing.
    void SetSprite(SpritePtr sprite);
    void SetSprite(const SpriteName& name) { SetSprite(FindSprite(name)); }
    const SpritePtr& GetSprite() const { return sprite; }

    /// The new sprite counts as shown at once. Setting another one ends the fade.
    RoutineHandle CrossFade(SpritePtr to, double seconds = 0.3);

    /// How much of a sprite shows that is neither sliced nor tiled; anything outside 0 to 1 counts as the nearer end.
    void SetFill(double share) { fill.amount = ClampShare(share); }

    void Draw(Painter& painter) const override;
    float NaturalWidth() const override { return sprite ? sprite->size.x : 0; }
    float NaturalHeight(float) const override { return sprite ? sprite->size.y : 0; }
    std::string State() const override;

    Shade shade;
    Mode mode = Mode::KeepAspect;
    FIELDS(Keyed(firstSprite, "sprite"), Keyed(shade.tint, "tint"), mode, fill, Keyed(shade.additive, "additive"))

private:
    void OnCreated() override;
    Routine FadeFrom(SpritePtr former, double seconds);
    void Paint(Painter& painter, const SpritePtr& shown, float opacity) const;

    SpriteName firstSprite;
    SpritePtr sprite;
    Fill fill;
    SpritePtr fading;
    float fadeShare = 1;
    RoutineGroup fade{this};
};
ENUM_NAMES(Image::Mode, keepAspect, simple, sliced, tiled)

} // namespace engine
