#pragma once

#include "engine/widget/button.h"
#include "game/ui/ui_base.h"

namespace game {

/// A popup that tells its opener whether the player confirmed it, however it is closed.
class ConfirmPopup : public UIPop {
public:
    using Callback = std::function<void(bool isConfirm)>;

    /// Prepares one opening. Without `isCancel` there is no cancel button.
    virtual void SetData(bool isCancel, Callback callback);
    void Close() override;

    VIEWS(confirm, cancel)

protected:
    void OnCreated() override;
    void CloseConfirmed();

    View<Button> confirm;
    View<Button> cancel;

private:
    Callback onClosed;
    bool isConfirm = false;
};

} // namespace game
