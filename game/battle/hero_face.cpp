#include "game/battle/hero_face.h"

#include "engine/app/world.h"
#include "engine/scene/template.h"
#include "engine/widget/rect.h"
#include "game/battle/fighter.h"

namespace game {
namespace {

constexpr Box FaceFromFeet{{-60, 110}, {60, 280}};
constexpr float FadeSeconds = 0.1f;

/// A widget in the middle of a canvas in the world. It fades out for as long as it would cover the hero's face.
class ClearOfHero : public Component {
    void OnActivated() override { Owner().opacity = IsInTheWay() ? 0 : 1; }

    void LateTick() override
    {
        const float step = Time().Delta() / FadeSeconds;
        Owner().opacity = std::clamp(Owner().opacity + (IsInTheWay() ? -step : step), 0.0f, 1.0f);
    }

    bool IsInTheWay() const
    {
        const std::optional<Box> face = HeroFace();
        const Object& place = *Owner().Parent();
        const Vec2 size = Owner().GetOrAdd<Rect>().Bounds().Size() * place.scale;
        return face && face->Overlaps(Box::Around(place.WorldPosition() * PixelsPerUnit, size));
    }
};

COMPONENT(ClearOfHero);

} // namespace

std::optional<Box> HeroFace()
{
    const Fighter* hero = Fighter::Local();
    return hero ? std::optional(Affine::Of(hero->Position() * PixelsPerUnit) * FaceFromFeet) : std::nullopt;
}

} // namespace game
