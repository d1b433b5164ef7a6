#pragma once

#include "engine/widget/label.h"
#include "engine/widget/look.h"
#include "engine/widget/pointers.h"

namespace engine {

/// Something to tap or hold. Press, leave and release are always reported; the click only while it is open.
class Button : public Pressable, public Inspectable {
public:
    /// One that is not interactable wears its `shutLook`, or without one is dimmed. To look shut and still answer, take
    /// `SetLook`.
    void SetInteractable(bool interactable);
    bool IsInteractable() const { return interactable; }
    bool IsBusy() const { return busy.IsRunning(); }

    /// A click starts the handler's routine, and the button stays shut until that has ended, also while hidden.
    void OnBusyClick(RoutineOwner& owner, std::function<Routine()> handler);
    /// A click calls the handler and shuts the button for so long.
    void OnBusyClick(RoutineOwner& owner, double seconds, std::function<void()> handler);

    /// A style of the theme: "primaryButton", "quietButton", "greyButton".
    void SetLook(std::string_view style);
    /// Of the first label on it.
    void SetText(Text text);

    std::string State() const override;

    Event<> onPress;
    Event<> onLeave;
    Event<> onRelease;
    Event<> onClick;

    float pressedScale = 0.95f;
    std::string shutLook;
    FIELDS(Base<Pressable>(this), interactable, pressedScale, shutLook)

protected:
    void OnCreated() override;

private:
    void OnPress(Vec2 point) override;
    void OnLeave() override;
    void OnRelease() override { onRelease(); }
    void OnClick() override;

    void ShowInteractable();
    bool IsOpen() const { return interactable && !IsBusy(); }

    bool interactable = true;
    std::optional<Vec2> restingScale;
    std::optional<Look> openLook; ///< Put aside while it wears the shut one.
    RoutineHandle busy;
};

} // namespace engine
