#pragma once

#include "engine/scene/view.h"
#include "engine/widget/toggle.h"

namespace engine {

/// A number that the player drags along the `Gauge` "Track", with the "Knob" inside that.
class Slider final : public Pressable, public Inspectable {
public:
    /// Kept within the range; what is no number, as 0 of 0, counts as the least.
    void SetValue(float value, Notify notify = Notify::Listeners);
    float Value() const { return value; }

    std::string State() const override;

    Event<float> onChanged;
    Event<> onPress;
    Event<> onRelease;

    bool wholeNumbers = false;
    bool interactable = true;
    FIELDS(least, most, value, wholeNumbers, interactable)
    VIEWS(track, knob)

private:
    void OnCreated() override;
    void OnPress(Vec2 point) override;
    void OnMove(Vec2 point) override;
    void OnRelease() override { onRelease(); }
    bool TakesDrag(Vec2) const override { return interactable; }

    float least = 0;
    float most = 1;
    float value = 0;
    View<Gauge> track;
    View<Rect> knob;
};

} // namespace engine
