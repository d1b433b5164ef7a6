#pragma once

#include "engine/scene/object.h"

namespace engine {

/// Moves its object by its velocity in each physics step, and has it drawn smoothly in between.
class Body : public Component {
public:
    Vec2 velocity;
    bool staysInWalkArea = false; ///< It then slides along the outline.
    FIELDS(velocity, staysInWalkArea)

private:
    friend class Motion;

    void OnActivated() override;
    void OnDeactivated() override;
    void Move();
    void PlaceBetweenSteps();

    Seat seat;
    Vec2 stepStart;
    Vec2 stepEnd;
};

} // namespace engine
