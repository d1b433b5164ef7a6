#include "game/server/goods_recovery.h"

#include "game/core/event_bus.h"
#include "game/data/data_manager.h"
#include "game/data/gear_kinds.h"
#include "game/server/pending_saves.h"
#include "game/ui/red_dots.h"

namespace game {
namespace {

constexpr std::pair<Upload, List> Pages[] = {
    {Upload::Weapon, List::Weapon}, {Upload::Hat, List::Hat},           {Upload::Armor, List::Armor},
    {Upload::Orora, List::Orora},   {Upload::Artifact, List::Artifact},
};

} // namespace

void RecoveryGoodsItem(std::span<const DBData::GoodsItem> refused)
{
    const GoodsReceipt receipt = GameUtil::TakeBackGoodsItems(*DataManager::Instance(), refused);
    const Change change = Change::Of(receipt);
    if (change.IsEmpty())
        return;
    PendingSaves::Instance()->Send(change);
    RedDotNotificationManager::Instance()->Refresh(receipt);
    RefreshHoldings(change);
}

void RefreshHoldings(const Change& saved)
{
    if (saved.money)
        Publish(UI::TopGoodsRefresh);
    for (const auto& [list, page] : Pages)
        if (saved.lists.contains(list))
            Publish(page);
    if (std::ranges::any_of(GearKinds, [&](const GearKind& kind) { return saved.lists.contains(kind.upload); }))
        DataManager::Attr().Refresh();
}

} // namespace game
