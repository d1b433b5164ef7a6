/*
 * Moves the active cameras once a frame and draws the world through them. `Advance` runs down the
 * shake and the fade, then places the owner on what it follows. `Draw` fills the viewport with the
 * background, lays the visible drawables over it in order, and covers both with the darkness.
 * `ToCanvas` is the one mapping behind `View`, `WorldToCanvas` and `Draw`; the shake is added in
 * `Draw` alone, so it does not disturb following or bounds.
 */
#include "engine/draw/camera.h"

#include "engine/app/world.h"
#include "engine/draw/drawable.h"
#include "engine/scene/template.h"

namespace engine {
namespace {

/// Radians a second. The two axes are out of step, so that the path never looks like a line.
constexpr Vec2 ShakeSpeed{71, 93};
// Keeps the divisor in `ToCanvas` above zero, whatever `orthographicSize` is set to.
constexpr float SmallestSize = 0.01f;

/// The nearest middle for a view of this size that keeps it between the two edges.
float Confined(float middle, float size, float low, float high)
{
    // With edges 0 and 30 and a view of 10, a middle of 1 becomes 5 and one of 29 becomes 25.
    return high - low <= size ? (low + high) / 2 : std::min(std::max(middle, low + size / 2), high - size / 2);
}

/// Like `DrawnTransform`, but each object lies whole pixels from its parent: the parts of a figure, and the map under
/// the camera, then move as one and do not tremble against each other.
Affine OnWholePixels(const Object& object, float pixelsPerUnit)
{
    const Affine parent = object.Parent() ? OnWholePixels(*object.Parent(), pixelsPerUnit) : Affine{};
    Affine place = parent * Affine::Of({}, object.rotation, object.scale);
    // The offset is rounded after the parent's turn and scale, because the pixels lie along the
    // axes of the world, not of the parent. At 100 pixels a unit, 0.126 becomes 13 pixels, or
    // 0.13.
    const Vec2 pixels = parent.Direction(object.position + object.drawOffset) * pixelsPerUnit;
    place.origin += Vec2{std::rint(pixels.x), std::rint(pixels.y)} / pixelsPerUnit;
    return place;
}

} // namespace

COMPONENT(Camera);

// The active cameras of a world. Made on first use, it enters itself for the Cameras phase with a
// callback that holds `this`, so it must not move afterwards.
struct Camera::Crew {
    Crew()
    {
        World::Current().RunAt(Phase::Cameras, [this] { active.ForEach([](Camera& camera) { camera.Advance(); }); });
    }

    Roster<Camera> active;
};

std::vector<Camera*> Camera::All()
{
    std::vector<Camera*> cameras;
    Service<Crew>().active.ForEach([&](Camera& camera) { cameras.push_back(&camera); });
    // Stable, so cameras of equal depth keep the roster's order and do not swap from frame to
    // frame.
    std::ranges::stable_sort(cameras, {}, &Camera::depth);
    return cameras;
}

Camera* Camera::Main()
{
    const std::vector<Camera*> cameras = All();
    return cameras.empty() ? nullptr : cameras.front();
}

void Camera::OnActivated()
{
    Service<Crew>().active.Add(*this, seat);
}

void Camera::OnDeactivated()
{
    Service<Crew>().active.Remove(seat);
}

Box Camera::View() const
{
    return ToCanvas().Inverse() * ViewportOnCanvas();
}

void Camera::Shake(float seconds, float strength)
{
    // A new shake replaces a running one. Zero seconds gives none: `ShakeOffset` returns before it
    // would divide by `shakeSeconds`.
    shakeSeconds = shakeLeft = seconds;
    shakeStrength = strength;
}

void Camera::FadeTo(float goal, float seconds)
{
    darknessGoal = goal;
    fadeLeft = seconds;
    if (seconds <= 0)
        darkness = goal;
}

void Camera::Advance()
{
    const float passed = Time().Delta();
    shakeLeft = std::max(shakeLeft - passed, 0.0f);
    // Going the share passed / fadeLeft of what remains makes the fade even: from 0 to 1 in one
    // second, steps of 0.25 give 0.25, then 0.25 + 0.75 / 3 = 0.5. `fadeLeft` must be reduced
    // after this, not before.
    darkness = fadeLeft > passed ? std::lerp(darkness, darknessGoal, passed / fadeLeft) : darknessGoal;
    fadeLeft = std::max(fadeLeft - passed, 0.0f);

    if (!follow)
        return;
    Vec2 middle = follow->DrawnTransform().origin + followOffset;
    if (bounds) {
        // The size of the view does not depend on where the camera stands, so it can be asked
        // before the move.
        const Vec2 size = View().Size();
        middle = {Confined(middle.x, size.x, bounds->min.x, bounds->max.x),
                  Confined(middle.y, size.y, bounds->min.y, bounds->max.y)};
    }
    Owner().SetWorldPosition(middle);
}

Box Camera::ViewportOnCanvas() const
{
    const Box area = Service<Screen>().Area();
    return {area.min + area.Size() * viewport.min, area.min + area.Size() * viewport.max};
}

Affine Camera::ToCanvas() const
{
    const Box port = ViewportOnCanvas();
    // Canvas units per world unit: a port 720 high with a size of 3.6 gives 360 / 3.6 = 100. The
    // owner's rotation and scale play no part.
    const float scale = port.Size().y / 2 / std::max(orthographicSize, SmallestSize);
    return Affine::Of(port.Center() - Owner().DrawnTransform().origin * scale, 0, {scale, scale});
}

Vec2 Camera::ShakeOffset() const
{
    if (shakeLeft <= 0)
        return {};
    // The angle runs down to 0 with the time, and the reach shrinks evenly: with half the time
    // left it is half of `shakeStrength`.
    const Vec2 angle = ShakeSpeed * shakeLeft;
    return Vec2{std::sin(angle.x), std::sin(angle.y)} * (shakeStrength * shakeLeft / shakeSeconds);
}

void Camera::Draw(Painter& painter, float pixelsPerCanvasUnit) const
{
    const Box port = ViewportOnCanvas();
    painter.Clipped(port, [&] {
        painter.DrawPanel({background}, port);
        Affine toCanvas = ToCanvas() * Affine::Of(ShakeOffset());
        toCanvas.origin = painter.Snapped(toCanvas.origin);
        // In full darkness, or with a layer mask that is set but empty, nothing of the world could
        // be seen, so it is not gone through.
        if (darkness < 1 && !(layers && layers->empty()))
            painter.Transformed(toCanvas, 1, [&] { DrawWorld(painter, toCanvas.xAxis.x * pixelsPerCanvasUnit); });
        painter.DrawPanel({Black}, port, White.Faded(darkness));
    });
}

void Camera::DrawWorld(Painter& painter, float pixelsPerWorldUnit) const
{
    struct Seen {
        const Drawable* drawable;
        Affine place;
    };
    const Affine artPixels = Affine::Of({}, 0, Vec2{1, 1} / PixelsPerUnit);

    std::vector<Seen> seen;
    for (const Drawable* drawable : DrawablesInWorld()) {
        if (!Includes(layers, drawable->Owner().layer))
            continue;
        const Affine place = OnWholePixels(drawable->Owner(), pixelsPerWorldUnit) * artPixels;
        // A place that is not finite has to stay out, since the sort below needs keys that can be
        // compared. A drawable without bounds counts as visible.
        if (const auto box = drawable->Bounds(); std::isfinite(place.origin.y) && (!box || painter.Sees(place * *box)))
            seen.push_back({drawable, place});
    }
    // Within one `order`, what stands higher is drawn first and what stands lower covers it:
    // heights 2 and 1 sort as -2 and -1.
    std::ranges::stable_sort(seen, {},
                             [](const Seen& one) { return std::pair(one.drawable->order, -one.place.origin.y); });
    for (const auto& [drawable, place] : seen)
        painter.Transformed(place, DrawnOpacity(drawable->Owner()), [&] { drawable->Draw(painter); });
}

} // namespace engine
