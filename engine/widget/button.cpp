/*
 * Turns what the pointer does into events and shows the button's state on its owner, which shrinks
 * while pressed and is dimmed or restyled while not interactable. A click gets through only if the
 * button is interactable and the routine held in `busy` has ended.
 */
#include "engine/widget/button.h"

#include "engine/base/log.h"
#include "engine/scene/template.h"

namespace engine {
namespace {

constexpr float DimmedOpacity = 0.45f;

Routine CallAndWait(std::function<void()> handler, double seconds)
{
    handler();
    co_await Seconds(seconds);
}

} // namespace

COMPONENT(Button);

void Button::OnCreated()
{
    Pressable::OnCreated();
    // SetInteractable shows only changes, so a button that starts out shut is dressed here.
    if (!interactable)
        ShowInteractable();
}

void Button::SetInteractable(bool now)
{
    if (std::exchange(interactable, now) != now)
        ShowInteractable();
}

void Button::ShowInteractable()
{
    if (shutLook.empty()) {
        Owner().opacity = interactable ? 1 : DimmedOpacity;
    } else if (!interactable) {
        openLook = Look::Of(Owner());
        Look::Named(shutLook).ApplyTo(Owner());
    } else if (openLook) {
        std::exchange(openLook, std::nullopt)->ApplyTo(Owner());
    }
}

void Button::SetLook(std::string_view style)
{
    // While the shut look is worn, the new style only replaces the one put aside, and appears when
    // the button opens.
    if (openLook)
        openLook = Look::Named(style);
    else
        Look::Named(style).ApplyTo(Owner());
}

void Button::OnBusyClick(RoutineOwner& owner, std::function<Routine()> handler)
{
    // Keeping the handle is what shuts the button: IsBusy asks it whether the routine still runs.
    onClick.Listen(owner, [this, &owner, handler] { busy = owner.Start(handler()); });
}

void Button::OnBusyClick(RoutineOwner& owner, double seconds, std::function<void()> handler)
{
    OnBusyClick(owner, [=] { return CallAndWait(handler, seconds); });
}

void Button::SetText(Text text)
{
    if (Label* label = Owner().Find<Label>())
        label->SetText(std::move(text));
    else if (Owner().Parent()) // The stand-in of a missing view has been reported already.
        LogError("{}: the button has no label", Owner().Path());
}

std::string Button::State() const
{
    return !interactable ? "disabled" : IsBusy() ? "busy" : "";
}

void Button::OnPress(Vec2)
{
    // A scale of 1 becomes 0.95 by default, and the 1 is kept for OnLeave, which restores it even
    // if the button was shut meanwhile.
    if (IsOpen() && pressedScale != 1)
        restingScale = std::exchange(Owner().scale, Owner().scale * pressedScale);
    onPress();
}

void Button::OnLeave()
{
    if (restingScale)
        Owner().scale = *std::exchange(restingScale, std::nullopt);
    onLeave();
}

void Button::OnClick()
{
    if (IsOpen())
        onClick();
}

} // namespace engine
