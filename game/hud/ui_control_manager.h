#pragma once

#include "game/core/singletons.h"
#include "game/hud/hud_panel.h"

namespace game {

/// The front of the HUD, whose canvas stays for the whole run. The work is done by the canvas's panels: see `Hud`.
class UIControlManager : public Singletons<UIControlManager> {
public:
    /// Each scene calls this once the player's records are there, and a dungeon again for each further run.
    void Setup(bool isRetry = false);
    /// Each scene calls this when it ends. A second call does no harm.
    void AllDispose();

    /// Shows or hides the whole canvas.
    void SetShown(bool isShown);
    /// Makes the canvas if it is not there yet.
    const std::vector<Ref<HudPanel>>& Panels();

private:
    Routine WaitDelayLoadUI();

    std::vector<Ref<HudPanel>> panels;
    RoutineGroup showingStick{this};
};

/// The HUD's panel of this class: `Hud<SideMenu>().OpenSideView(SidePage::Equip)`.
template <std::derived_from<HudPanel> T>
T& Hud()
{
    for (const Ref<HudPanel>& panel : UIControlManager::Instance()->Panels())
        if (T* wanted = dynamic_cast<T*>(panel.Get()))
            return *wanted;
    throw DataError("the HUD has no {}", TypeName(typeid(T)));
}

} // namespace game
