#include "game/server/goods_recovery.h"

#include "game/data/data_manager.h"
#include "game/server/list_rules.h"
#include "game/server/pending_saves.h"
#include "game/ui/red_dots.h"

namespace game {

void RecoveryGoodsItem(std::span<const DBData::GoodsItem> refused)
{
    const auto takeBack = [&] {
        const GoodsReceipt receipt = GameUtil::TakeBackGoodsItems(*DataManager::Instance(), refused);
        const Change change = Change::Of(receipt);
        if (change.IsEmpty())
            return;
        PendingSaves::Instance()->SendQuietly(change);
        RedDotNotificationManager::Instance()->Refresh(receipt);
        RefreshHoldings(change);
    };
    // The save has arrived. If it counted as failed, it would be sent again, and the goods taken back twice.
    LogFailureOf(takeBack, [] { return "taking back refused goods"; });
}

} // namespace game
