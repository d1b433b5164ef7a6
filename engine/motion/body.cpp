/*
 * Advances objects by their velocity once per physics step, then offsets their drawing so that
 * they seem to glide between steps. Move records both ends of the step in stepStart and stepEnd,
 * which PlaceBetweenSteps reads afterwards.
 */
#include "engine/motion/body.h"

#include "engine/app/world.h"
#include "engine/motion/motion.h"
#include "engine/scene/template.h"

namespace engine {

COMPONENT(Body);

void Body::OnActivated()
{
    stepStart = stepEnd = Owner().position;
    Service<Motion>().bodies.Add(*this, seat);
}

void Body::OnDeactivated()
{
    Owner().drawOffset = {};
    Service<Motion>().bodies.Remove(seat);
}

void Body::Move()
{
    Object& object = Owner();
    stepStart = object.position;
    if (velocity != Vec2{}) {
        const Vec2 next = object.WorldPosition() + velocity * PhysicsStep;
        object.SetWorldPosition(staysInWalkArea ? NearestWalkable(next) : next);
    }
    stepEnd = object.position;
}

void Body::PlaceBetweenSteps()
{
    // Whoever else has moved it since wants it seen right there.
    const bool wasPlaced = Owner().position != stepEnd;
    // A step from x 0 to x 1 at a StepShare of 0.25 gives an offset of -0.75.
    Owner().drawOffset = wasPlaced ? Vec2{} : (stepStart - stepEnd) * (1 - Time().StepShare());
}

} // namespace engine
