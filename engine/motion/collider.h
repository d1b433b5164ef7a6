#pragma once

#include "engine/motion/area.h"
#include "engine/scene/object.h"

namespace engine {

/// The room an object takes, for queries and contacts. Nothing is solid: colliders only notice each other.
/// A trigger is in contact with every collider it overlaps, except those that share its tag. Both objects are told in
/// the physics step in which that begins or ends, and at once when either collider becomes inactive.
class Collider : public Component {
public:
    enum class Shape { Box, Circle, Capsule };

    /// It follows its object's position and scale but stays upright; a turned box counts as the box around it.
    Area WorldArea() const;
    Box Bounds() const { return WorldArea().Bounds(); }

    Shape shape = Shape::Box;
    Vec2 size{1, 1}; ///< A circle is as wide as the longer side; a capsule lies along it.
    Vec2 offset;
    bool isTrigger = false;
    FIELDS(shape, size, offset, isTrigger)

private:
    friend class Motion;

    void OnActivated() override;
    void OnDeactivated() override;

    Seat seat;
    uint64_t activation = 0; ///< Grows with each collider that is activated: the order of queries and contacts.
    std::vector<Collider*> touching;
    Collider* unannounced = nullptr; ///< It touches this one, but has not been told yet.
};
ENUM_NAMES(Collider::Shape, box, circle, capsule)

struct CastHit {
    Collider* collider;
    Vec2 point;
};

constexpr size_t AllHits = -1;

// Queries look at active colliders where they are now, and answer in the order in which those were activated.
std::vector<Collider*> OverlapBox(Vec2 center, Vec2 size, Layer layer, size_t mostHits = AllHits);
std::vector<Collider*> OverlapCircle(Vec2 center, float radius, Layer layer, size_t mostHits = AllHits);
/// A cast of no length: what the box touches, each with its point nearest to the box's middle.
std::vector<CastHit> BoxCast(Vec2 center, Vec2 size, Layer layer, size_t mostHits = AllHits);

} // namespace engine
