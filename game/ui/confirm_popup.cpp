#include "game/ui/confirm_popup.h"

namespace game {

void ConfirmPopup::OnCreated()
{
    cancel->onClick.Listen(*this, [this] { ClosePopup(); });
}

void ConfirmPopup::SetData(bool isCancel, Callback callback)
{
    cancel.SetActive(isCancel);
    onClosed = std::move(callback);
    isConfirm = false;
}

void ConfirmPopup::CloseConfirmed()
{
    isConfirm = true;
    ClosePopup();
}

void ConfirmPopup::Close()
{
    // Not before it is hidden, so that the opener may open it again.
    if (onClosed)
        CallLater("tell the opener", 0, std::bind_front(std::exchange(onClosed, nullptr), isConfirm));
}

} // namespace game
