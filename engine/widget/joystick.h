#pragma once

#include "engine/scene/view.h"
#include "engine/widget/graphic.h"
#include "engine/widget/pointers.h"

namespace engine {

/// A stick for the thumb: its own rectangle takes the touch, and the "Knob" moves inside the "Ring".
class Joystick final : public Pressable, public Inspectable {
public:
    Joystick() { alwaysAnswers = true; }

    /// No longer than 1; nothing while it is let go.
    Vec2 Direction() const { return direction; }
    /// Where on the screen a finger holds it in this direction.
    Vec2 PointFor(Vec2 direction) const;

    std::string State() const override;

    bool snapToTouch = false; ///< The ring jumps to where the thumb comes down.
    float reach = 84;         ///< How far the knob moves.
    FIELDS(snapToTouch, reach)
    VIEWS(ring, knob)

private:
    void OnPress(Vec2 point) override;
    void OnMove(Vec2 point) override;
    void OnRelease() override;
    bool TakesDrag(Vec2) const override { return true; }

    View<Rect> ring;
    View<Rect> knob;
    Vec2 home;
    Vec2 direction;
};

} // namespace engine
