/*
 * Stores the combat power when a popup is shown, to give the comparison on hiding its baseline.
 */
#include "game/hud/growth_popup.h"

#include "game/core/game_manager.h"
#include "game/data/data_manager.h"
#include "game/hud/banners.h"
#include "game/hud/hud_messages.h"

namespace game {

void EndAutoBoss()
{
    if (!GameManager::Instance()->IsTownScene())
        Publish(HudEvent::AutoBossOff);
}

void BeginVisit()
{
    // Activation before the UI has loaded is no visit: nothing is stored or switched off.
    if (!GameManager::Instance()->isUILoadComplete)
        return;
    EndAutoBoss();
    DataManager::Attr().Refresh({.storePowerDmg = true});
}

void GrowthPopup::OnActivated()
{
    UIPop::OnActivated();
    BeginVisit();
}

void GrowthPopup::OnDeactivated()
{
    UIPop::OnDeactivated();
    ShowAtkDmgView(false);
}

} // namespace game
