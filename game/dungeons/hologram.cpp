#include "engine/draw/painter.h"
#include "engine/scene/template.h"
#include "engine/skeleton/skeleton.h"
#include "game/game.h"

namespace game {
namespace {

constexpr float Glow = 0.45f;

// A bright line runs up the figure and tears it a little aside. In art pixels and seconds.
constexpr float ScanSpeed = 110;
constexpr float ScanWay = 220;
constexpr Vec2 ScanSize{600, 10};
constexpr Vec2 Tear{7, 0};

/// Makes the tinted skeleton beside it shine, as a figure of light.
class Hologram : public Drawable {
    void OnCreated() override { skeleton = &Owner().GetOrAdd<Skeleton>(); }

    std::optional<Box> Bounds() const override { return skeleton->Bounds(); }

    void Draw(Painter& painter) const override
    {
        const std::vector<Skeleton::Part> parts = skeleton->Pose();
        const auto shine = [&] {
            for (const Skeleton::Part& part : parts)
                painter.Draw(part.sprite, part.place, {.tint = part.shade.tint, .flash = Glow, .additive = true});
        };
        painter.Transformed({}, Glow, shine);

        // Each is ahead by its place, so that no two keep time.
        const double run = Time().Seconds() * ScanSpeed + std::abs(Owner().WorldPosition().y) * PixelsPerUnit;
        const Box scan = Box::Around({0, static_cast<float>(std::fmod(run, ScanWay))}, ScanSize);
        painter.Clipped(scan, [&] { painter.Transformed(Affine::Of(Tear), 1, shine); });
    }

    Skeleton* skeleton = nullptr;
};

} // namespace

COMPONENT(Hologram);

} // namespace game
