/*
 * Places one box beside another by working with centers: it finds where the tip's center may lie,
 * compares two opposite sides, and moves the tip by the difference.
 */
#include "engine/widget/tooltip.h"

#include "engine/app/world.h"
#include "engine/draw/screen.h"

namespace engine {
namespace {

constexpr float Gap = 12;
constexpr Vec2 Ways[]{{-1, 0}, {1, 0}, {0, 1}, {0, -1}};

} // namespace

void PlaceBeside(Rect& tip, const Box& target, Side side)
{
    tip.LayOutNow();
    // Its own scale is left out: it may be popping in.
    const Object& object = tip.Owner();
    const Affine parent = object.Parent() ? object.Parent()->WorldTransform() : Affine{};
    const Box now = parent * Affine::Of(object.position) * tip.Bounds();
    const Vec2 half = now.Size() / 2 + Vec2{Gap, Gap};
    // Shrunk by half the tip and the gap, the safe area holds just the allowed centers, so
    // clamping a single point keeps the whole tip inside.
    const Box centers = Inside(Service<Screen>().SafeArea(), {half.x, half.y, half.x, half.y});

    const Vec2 way = Ways[static_cast<size_t>(side)];
    const auto centerToward = [&](Vec2 toward) { return target.Center() + toward * (target.Size() / 2 + half); };
    const auto lack = [&](Vec2 center) { return std::abs(Dot(centers.Nearest(center) - center, way)); };
    // The lack is how far clamping would push the center along the way, 0 where there is room. On
    // a tie min returns its first argument, the side asked for.
    const Vec2 center = std::ranges::min(centerToward(way), centerToward(-way), {}, lack);
    tip.MoveTo(tip.Placed().at + parent.Inverse().Direction(centers.Nearest(center) - now.Center()));
}

} // namespace engine
