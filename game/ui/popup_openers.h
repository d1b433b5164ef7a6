#pragma once

#include "game/ui/ui_manager.h"

namespace game {

/// The kinds whose name begins with "Popup" and whose layout is there. The play scenes load them ahead.
std::vector<UIType> BuiltPopups();

/// Opens a popup in its manner, for the caller to fill, and loads it first if need be.
/// There is none if it refuses (see `UIBase::MayOpen`).
UIBase* OpenByRow(UIType type);

/// For a popup that needs to be told nothing: it fills itself in `Open`. The caller need not know its class, so this
/// is how the HUD and the folders before it open a feature.
void ShowPopup(UIType type);

/// `ShowPopup<UIPopup_Terms>(UIType::PopupTerms, isCancel, onAnswer)` hands the arguments to the popup's `SetData`.
template <class Popup>
void ShowPopup(UIType type, auto&&... data)
{
    if (auto* popup = OpenByRow(type) ? UIManager::Instance()->FindComponent<Popup>(type) : nullptr)
        popup->SetData(std::forward<decltype(data)>(data)...);
}

/// The hub of the dungeons. False if its stage is still to be cleared, which is told to the player.
bool ShowContent();
/// Only on the stage.
void ShowSleepMode();

/// Those that show an entry of a side page go with that page.
void CloseDetailPopups();
bool IsDetailPopupOpen();

} // namespace game
