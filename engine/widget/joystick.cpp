/*
 * Turns a finger's place over the ring into a direction and moves the knob along. A press stores
 * the ring's place, and the release puts it back.
 */
#include "engine/widget/joystick.h"

#include "engine/app/format.h"
#include "engine/scene/template.h"

namespace engine {
namespace {

constexpr float DeadZone = 0.1f;

} // namespace

COMPONENT(Joystick);

Vec2 Joystick::PointFor(Vec2 wanted) const
{
    return ring.Owner().WorldTransform() * (wanted * reach);
}

std::string Joystick::State() const
{
    return Format("{0:0.##} {1:0.##}", direction.x, direction.y);
}

void Joystick::OnPress(Vec2 point)
{
    home = ring->Placed().at;
    if (snapToTouch)
        ring->MoveTo(home + ring->FromScreen(point));
    // After the ring has moved, as the pull is measured from it.
    OnMove(point);
}

void Joystick::OnMove(Vec2 point)
{
    // With a reach of 84, a finger 42 to the right gives 0.5, and one at 168 gives 1.
    const Vec2 pull = MoveTowards({}, ring->FromScreen(point) / reach, 1);
    knob->MoveTo(pull * reach);
    // The knob still follows a pull too small to count.
    direction = pull.Length() < DeadZone ? Vec2{} : pull;
}

void Joystick::OnRelease()
{
    direction = {};
    knob->MoveTo({});
    ring->MoveTo(home);
}

} // namespace engine
