#pragma once

#include "game/ui/ui_base.h"

namespace game {

/// For popups behind which no boss may be summoned. None comes to the town, so a visit there leaves the choice alone.
void EndAutoBoss();

/// What a popup that sells strength does when it is shown: no boss is summoned behind it, and the combat power is noted
/// so that `ShowAtkDmgView` can tell what the visit has brought.
void BeginVisit();

/// Begins a visit when it is shown, and tells what that has brought when it is hidden.
class GrowthPopup : public UIPop {
protected:
    void OnActivated() override;
    void OnDeactivated() override;
};

} // namespace game
