/*
 * Redraws a shown growth tab when the goods or moon stones change, and once a fetched list has
 * arrived.
 */
#include "game/growth/growth_tab.h"

#include "game/core/event_bus.h"
#include "game/server/network_manager.h"

namespace game {

void GrowthTab::OnCreated()
{
    for (const UI change : {UI::TopGoodsRefresh, UI::MoonStoneRefresh})
        SubscribeWhileShown(*this, change, [this] { Redraw(); });
}

Routine GrowthTab::Fetch(Upload list)
{
    co_await NetworkManager::API().Load(list);
    Redraw();
}

} // namespace game
