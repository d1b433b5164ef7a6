/*
 * Turns a collider's shape into an upright Area in the world and answers overlap queries by
 * testing the registered colliders against such an area. The queries share one linear scan of the
 * roster in Motion, and areas are worked out afresh on each call. Activation enters a collider
 * into that roster; deactivation takes it out and then ends its contacts.
 */
#include "engine/motion/collider.h"

#include "engine/app/world.h"
#include "engine/motion/motion.h"
#include "engine/scene/template.h"

namespace engine {
namespace {

std::vector<Collider*> Overlap(const Area& area, Layer layer, size_t mostHits)
{
    std::vector<Collider*> hits;
    Service<Motion>().colliders.ForEach([&](Collider& collider) {
        if (hits.size() < mostHits && collider.Owner().layer == layer && collider.IsActive() &&
            collider.WorldArea().Overlaps(area))
            hits.push_back(&collider);
    });
    return hits;
}

} // namespace

COMPONENT(Collider);

Area Collider::WorldArea() const
{
    const Affine transform = Owner().WorldTransform();
    if (shape == Shape::Circle) {
        const Vec2 scaled = size * Vec2{transform.xAxis.Length(), transform.yAxis.Length()};
        return Area::Circle(transform * offset, std::max(scaled.x, scaled.y) / 2);
    }
    const Box box = transform * Box::Around(offset, size);
    // A capsule's rim is half the shorter side, and the core shrinks by it on each side: a box of
    // 1 by 3 gets a rim of 0.5 and a core of 0 by 2.
    const float rim = shape == Shape::Capsule ? std::min(box.Size().x, box.Size().y) / 2 : 0;
    return {Box::Around(box.Center(), box.Size() - Vec2{rim, rim} * 2), rim};
}

void Collider::OnActivated()
{
    Motion& motion = Service<Motion>();
    // A new number at each activation lets a Contact notice a collider that was off in between.
    activation = ++motion.activations;
    motion.colliders.Add(*this, seat);
}

void Collider::OnDeactivated()
{
    Service<Motion>().colliders.Remove(seat);
    Service<Motion>().EndContactsOf(*this);
}

std::vector<Collider*> OverlapBox(Vec2 center, Vec2 size, Layer layer, size_t mostHits)
{
    return Overlap({Box::Around(center, size)}, layer, mostHits);
}

std::vector<Collider*> OverlapCircle(Vec2 center, float radius, Layer layer, size_t mostHits)
{
    return Overlap(Area::Circle(center, radius), layer, mostHits);
}

std::vector<CastHit> BoxCast(Vec2 center, Vec2 size, Layer layer, size_t mostHits)
{
    std::vector<CastHit> hits;
    for (Collider* collider : OverlapBox(center, size, layer, mostHits))
        hits.push_back({collider, collider->WorldArea().Nearest(center)});
    return hits;
}

} // namespace engine
