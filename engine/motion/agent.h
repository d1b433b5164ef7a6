#pragma once

#include "engine/scene/object.h"

namespace engine {

/// The ground of a map: a convex outline, so that the straight line is always the way. The newest active one counts.
class WalkArea : public Component {
public:
    /// The point itself if it lies inside. Both are world positions.
    Vec2 Nearest(Vec2 point) const;

    std::vector<Vec2> outline; ///< Counter-clockwise.
    FIELDS(outline)

private:
    void OnActivated() override;
    void OnDeactivated() override;
    bool IsConvex() const;
};

/// False everywhere while there is no map.
bool IsWalkable(Vec2 point);
/// The point itself while there is no map.
Vec2 NearestWalkable(Vec2 point);

/// Walks its object straight to a destination, every frame, and gives way to other agents.
class Agent : public Component {
public:
    /// False, and it keeps to its old way, if the goal is not walkable. An agent outside the map first steps onto it.
    bool SetDestination(Vec2 goal);
    /// Forgets its destination.
    void Stop() { destination.reset(); }

    bool HasArrived() const { return !destination; }

    float speed = 1;
    float stoppingDistance = 0;
    float radius = 0;            ///< The room it wants; without any it walks through everyone.
    int avoidancePriority = 50;  ///< Of two agents, the one with the greater number gives way.
    bool updatesPosition = true; ///< Off: it halts, keeps its destination, and is not pushed.
    FIELDS(speed, stoppingDistance, radius, avoidancePriority, updatesPosition)

private:
    friend class Motion;

    void OnActivated() override;
    void OnDeactivated() override;
    void Walk();

    Seat seat;
    std::optional<Vec2> destination;
};

} // namespace engine
