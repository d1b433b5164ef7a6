#pragma once

#include "engine/scene/view.h"
#include "game/game.h"

namespace game {

/// A window, canvas, side page or slot, as the window manager knows it.
class UIBase : public Component {
public:
    /// The window manager shows it with this.
    virtual void Initialize() { SetActive(true); }
    /// `ShowPopup` asks this first. A popup that is locked tells the player why, and says no.
    virtual bool MayOpen() { return true; }
    virtual void Open() {}
    /// Runs just before the window manager hides it.
    virtual void Close() {}
    virtual void Refresh() {}
    /// For its close button: takes it off the popup stack, whatever has come to lie over it.
    virtual void ClosePopup();

    void SetActive(bool active) { Owner().SetActive(active); }
    /// Shows and stacks a popup that is not one of the window manager's own, unless it is shown already.
    void RegisterPopup();
};

/// A popup, which hides the joystick while it is shown, and takes the fingers off all that it covers. A subclass that
/// overrides a hook decides whether to call it.
class UIPop : public UIBase {
public:
    bool isDisabledJoyStick = true;
    FIELDS(isDisabledJoyStick)

protected:
    void OnActivated() override;
    void OnDeactivated() override;
};

} // namespace game
