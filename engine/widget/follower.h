#pragma once

#include "engine/scene/object.h"

namespace engine {

/// Keeps a widget of a canvas over an object of the world, as the main camera shows it: a name, an HP bar, a bubble.
/// Without a target it stays where it is.
class Follower final : public Component {
public:
    /// It is there at once.
    void Follow(Object* target);

    Vec2 worldOffset;
    FIELDS(worldOffset)

private:
    struct Crowd;

    void OnActivated() override;
    void OnDeactivated() override;
    void CatchUp();

    Ref<Object> target;
    Seat seat;
};

} // namespace engine
