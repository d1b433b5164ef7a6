/*
 * Turns the finger's place along the track into a value between `least` and `most`, and sets gauge
 * and knob by that value's share of the range.
 */
#include "engine/widget/slider.h"

#include "engine/scene/template.h"

namespace engine {

COMPONENT(Slider);

void Slider::OnCreated()
{
    Pressable::OnCreated();
    SetValue(value, Notify::Nobody);
}

void Slider::SetValue(float wanted, Notify notify)
{
    // `fmax` passes over what is no number, which `min` lets through in this order of arguments.
    const float kept = std::fmax(least, std::min(wholeNumbers ? std::round(wanted) : wanted, most));
    const bool changed = std::exchange(value, kept) != kept;
    const float share = ClampShare((value - least) / (most - least));
    track->SetValue(share);
    knob->Change().part = {{share, 0}, {share, 1}};
    if (changed && notify == Notify::Listeners)
        onChanged(value);
}

std::string Slider::State() const
{
    return Format("{0:0.##}", value);
}

void Slider::OnPress(Vec2 point)
{
    onPress();
    // A listener of `onPress` may have ended the press.
    if (IsPressed())
        OnMove(point);
}

void Slider::OnMove(Vec2 point)
{
    const Box way = track->Area().Bounds();
    if (interactable)
        SetValue(std::lerp(least, most, ClampShare((track->Area().FromScreen(point).x - way.min.x) / way.Size().x)));
}

} // namespace engine
