#include "game/server/goods_recovery.h"

#include "game/data/data_manager.h"
#include "game/server/list_rules.h"
#include "game/server/pending_saves.h"
#include "game/ui/red_dots.h"

namespace game {

void RecoveryGoodsItem(std::span<const DBData::GoodsItem> refused)
{
    const GoodsReceipt receipt = GameUtil::TakeBackGoodsItems(*DataManager::Instance(), refused);
    const Change change = Change::Of(receipt);
    if (change.IsEmpty())
        return;
    PendingSaves::Instance()->SendQuietly(change);
    RedDotNotificationManager::Instance()->Refresh(receipt);
    RefreshHoldings(change);
}

} // namespace game
