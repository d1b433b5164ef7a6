#pragma once

#include "engine/app/geometry.h"

namespace engine {

/// An upright box with a round rim: circles, boxes and capsules are all of this one shape.
struct Area {
    Box core;
    float rim = 0;

    static Area Circle(Vec2 center, float radius) { return {{center, center}, radius}; }

    Box Bounds() const { return {core.min - Vec2{rim, rim}, core.max + Vec2{rim, rim}}; }

    bool Overlaps(const Area& other) const
    {
        const Vec2 gap{std::max({core.min.x - other.core.max.x, other.core.min.x - core.max.x, 0.0f}),
                       std::max({core.min.y - other.core.max.y, other.core.min.y - core.max.y, 0.0f})};
        return gap.SquaredLength() <= (rim + other.rim) * (rim + other.rim);
    }

    /// The point itself if it lies inside.
    Vec2 Nearest(Vec2 point) const { return MoveTowards(core.Nearest(point), point, rim); }
};

} // namespace engine
