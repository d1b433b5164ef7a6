/*
 * Keeps walkers on convex ground and moves them in straight lines over it. Areas and agents enter
 * lists in Motion when activated and leave them when deactivated; goals are checked against the
 * area added last, and Walk then takes one step per call.
 */
#include "engine/motion/agent.h"

#include "engine/app/world.h"
#include "engine/base/log.h"
#include "engine/motion/motion.h"
#include "engine/scene/template.h"

namespace engine {
namespace {

/// A point that was put on the outline must count as inside, whatever the rounding.
constexpr float Tolerance = 1e-3f;

Vec2 NearestOnEdge(Vec2 from, Vec2 to, Vec2 point)
{
    const Vec2 edge = to - from;
    // Point (6, 3) against the edge (0, 0) to (4, 0) gives 24 / 16 = 1.5, clamped to 1: the end
    // (4, 0). IsConvex refuses equal neighbours, so the divisor is not zero.
    return from + edge * std::clamp(Dot(point - from, edge) / edge.SquaredLength(), 0.0f, 1.0f);
}

} // namespace

COMPONENT(WalkArea);
COMPONENT(Agent);

void WalkArea::OnActivated()
{
    if (!IsConvex())
        return LogError("{}: a walk area's outline must be convex and run counter-clockwise", Owner().Path());
    Service<Motion>().walkAreas.push_back(this);
}

void WalkArea::OnDeactivated()
{
    std::erase(Service<Motion>().walkAreas, this);
}

bool WalkArea::IsConvex() const
{
    const size_t count = outline.size();
    for (size_t i = 0; i < count; ++i) {
        const Vec2 corner = outline[(i + 1) % count];
        if (corner == outline[i] || Cross(corner - outline[i], outline[(i + 2) % count] - corner) < 0)
            return false;
    }
    return count >= 3;
}

Vec2 WalkArea::Nearest(Vec2 worldPoint) const
{
    const Affine transform = Owner().WorldTransform();
    const Vec2 point = transform.Inverse() * worldPoint;

    std::optional<Vec2> nearest;
    Vec2 from = outline.back();
    for (const Vec2 to : outline) {
        // Negative means right of the edge, which is outside a counter-clockwise outline; a point
        // inside finds no such edge.
        if (Cross(to - from, point - from) < 0) {
            const Vec2 onEdge = NearestOnEdge(from, to, point);
            if (!nearest || Distance(onEdge, point) < Distance(*nearest, point))
                nearest = onEdge;
        }
        from = to;
    }
    return nearest ? transform * *nearest : worldPoint;
}

bool IsWalkable(Vec2 point)
{
    return !Service<Motion>().walkAreas.empty() && Distance(NearestWalkable(point), point) <= Tolerance;
}

Vec2 NearestWalkable(Vec2 point)
{
    const auto& areas = Service<Motion>().walkAreas;
    return areas.empty() ? point : areas.back()->Nearest(point);
}

bool Agent::SetDestination(Vec2 goal)
{
    if (destination == goal)
        return true;
    if (!IsActive() || !IsWalkable(goal))
        return false;
    // Only an agent without a destination is put onto the ground, and only once its goal is
    // accepted.
    if (!destination && updatesPosition)
        Owner().SetWorldPosition(NearestWalkable(Owner().WorldPosition()));
    destination = goal;
    return true;
}

void Agent::OnActivated()
{
    Service<Motion>().agents.Add(*this, seat);
}

void Agent::OnDeactivated()
{
    Stop();
    Service<Motion>().agents.Remove(seat);
}

void Agent::Walk()
{
    if (!destination || !updatesPosition)
        return;

    const Vec2 from = Owner().WorldPosition();
    // Within the stopping distance this is negative, and the agent does not move. With 5 to go, a
    // stopping distance of 1 and a stride of 3, it moves 3, then 1.
    const float left = Distance(from, *destination) - stoppingDistance;
    const float stride = speed * Time().Delta();
    Owner().SetWorldPosition(MoveTowards(from, *destination, std::clamp(left, 0.0f, std::max(stride, 0.0f))));
    if (left <= stride)
        destination.reset();
}

} // namespace engine
