#pragma once

#include "game/ui/ui_manager.h"

#include <span>

namespace game {

/// How the popup of one feature is brought up.
struct PopupOpener {
    enum Screen { Built, NotBuiltYet };

    /// What a second call does while the popup is shown.
    enum Manner {
        OpenedAgain,
        Rebinds,    ///< It stays as and where it is, and only gets the new data.
        ShowsDetail ///< The same, for an entry of a side page. It takes the place of the goods bar.
    };

    UIType type;
    Screen screen;
    OpenOptions options = Stacked;
    Manner manner = OpenedAgain;
};

std::span<const PopupOpener> PopupOpeners();

/// Opens a popup as its row says, for the caller to fill. If it is not built yet, a toast says so and there is none.
UIBase* OpenByRow(UIType type);

/// For a popup that needs to be told nothing: it fills itself in `Open`.
void ShowPopup(UIType type);

/// `ShowPopup<UIPopup_Terms>(UIType::PopupTerms, isCancel, onAnswer)` hands the arguments to the popup's `SetData`.
template <class Popup>
void ShowPopup(UIType type, auto&&... data)
{
    if (auto* popup = OpenByRow(type) ? UIManager::Instance()->FindComponent<Popup>(type) : nullptr)
        popup->SetData(std::forward<decltype(data)>(data)...);
}

/// The hub of the dungeons, once its stage is cleared.
void ShowContent();
/// Only on the stage.
void ShowSleepMode();

/// Those that show an entry of a side page go with that page.
void CloseDetailPopups();

} // namespace game
