/*
 * Shows what the time away has brought, and books it while opening. The popup is called up on
 * arrival, which waits until it is closed, and by the `returnedFromAway` signal. `Pay` then waits
 * for the player's data, receives the reward, sends it off and fills the labels and slots from
 * that one result.
 */
#include "engine/scene/template.h"
#include "engine/widget/button.h"
#include "game/core/amount_text.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/flow/mode_spec.h"
#include "game/hud/arrival.h"
#include "game/idle/offline_reward.h"
#include "game/server/network_manager.h"
#include "game/server/synchronous_manager.h"
#include "game/server/time_away.h"
#include "game/ui/item_card.h"
#include "game/ui/popup_openers.h"
#include "game/ui/red_dots.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

// 125.7 minutes show as 2 hours and 5 minutes, 12.37 as 12.3. Cutting instead of rounding means
// that the text does not promise more time than was paid.
Text TimeText(Minutes paid)
{
    const int minutes = static_cast<int>(paid.count());
    return minutes >= 60 ? Tr("{0}시 {1}분", minutes / 60, minutes % 60)
                         : Tr("{0}분", std::trunc(paid.count() * 10) / 10);
}

struct BookThumb {
    View<Image> monsterImg;
    View<Label> killCountTxt;
    VIEWS(monsterImg, killCountTxt)
};

/// Pays for the time away in the moment it opens, so that it makes no difference how it is closed.
class UIPopup_OfflineReward : public UIPop {
public:
    bool MayOpen() override
    {
        // The stage is looked up here too, since `ReceiveOfflineReward` pays nothing without it.
        return UnpaidTimeAway() > TimeSpan(0) && CurrentHud().paysTimeAway &&
               TableManager::Instance()->stageInfoData.GetStageInfo(DataManager::Instance()->account.stage);
    }
    // A second opening while `Pay` still waits must not start another payment.
    void Open() override { paying.StartUnlessRunning(Pay()); }

    VIEWS(close, confirm, stageTxt, timeTxt, totalGoldCountTxt, drop, nothingDropped, book)

private:
    void OnCreated() override
    {
        for (const View<Button>& button : {close, confirm})
            button->onClick.Listen(*this, [this] { ClosePopup(); });
        SynchronousManager::Instance()->returnedFromAway.Listen(
            *this, [](TimeSpan) { ShowPopup(UIType::PopupOfflineReward); });
    }

    Routine Pay()
    {
        DataManager& player = *DataManager::Instance();
        co_await Until([&] { return player.attr.isLoadedComplete; });
        // Asked again after the wait, because the stage is read from the player's data and the
        // unpaid time may have changed.
        if (!MayOpen())
            co_return ClosePopup();

        // No `co_await` follows, so the routine cannot be stopped between booking the reward and
        // sending it.
        const OfflineReward reward = ReceiveOfflineReward();
        InBackground(NetworkManager::API().SaveOfflineReward(Change::Of(reward.receipt)));

        RedDotNotificationManager::Instance()->Refresh(reward.receipt);
        RedDotNotificationManager::Instance()->Refresh(RedDotKey::EventPass);
        stageTxt->SetText(Tr("{0}스테이지", player.account.stage));
        timeTxt->SetText(TimeText(reward.paid));
        totalGoldCountTxt->SetText(Tr("획득한 골드 : {0}G", GameUtil::GetUnitFormat(reward.income.gold)));
        ShowDrops(reward.income);
        ShowKills(reward.income);
    }

    void ShowDrops(const IdleIncome& income)
    {
        // Slots fill from the front without gaps: with 4 weapons and 2 armors alone, slots 0 and 1
        // show and the other three are hidden. Stones, three kinds of gear and event coins fit the
        // five slots exactly, so a further kind needs a further slot.
        size_t used = 0;
        const auto show = [&](std::string_view type, std::string_view code, int64_t count) {
            if (count > 0)
                drop[used++]->Show(type, code, Raw(GameUtil::GetCommaFormat(count)));
        };
        show("magic_stone", "", income.magicStones);
        for (const auto& [code, count] : income.gear)
            show("equip", code, count);
        show("event_coin", "", income.eventCoins);

        for (size_t slot = 0; slot < drop.size(); ++slot)
            drop[slot].SetActive(slot < used);
        nothingDropped.SetActive(used == 0);
    }

    void ShowKills(const IdleIncome& income)
    {
        // Thumbs beyond the kills are hidden and skipped, as reading `income.kills` there would
        // pass its end. Monsters beyond the thumbs are not shown, though they are booked.
        for (size_t thumb = 0; thumb < book.size(); ++thumb) {
            book[thumb].monsterImg.Owner().Parent()->SetActive(thumb < income.kills.size());
            if (thumb >= income.kills.size())
                continue;
            const auto [code, kills] = income.kills[thumb];
            if (const TableData::MonsterInfo* monster = TableManager::Instance()->monsterInfoData.GetMonsterInfo(code))
                book[thumb].monsterImg->SetSprite({"AtlasThumnail2", monster->thumbnail});
            book[thumb].killCountTxt->SetText(Raw(GameUtil::GetCommaFormat(kills)));
        }
    }

    View<Button> close;
    View<Button> confirm;
    View<Label> stageTxt;
    View<Label> timeTxt;
    View<Label> totalGoldCountTxt;
    std::array<View<RewardSlot>, 5> drop;
    View<> nothingDropped;
    std::vector<BookThumb> book;
    RoutineGroup paying{this};
};

Task<> ShowOnArrival(TimeSpan)
{
    ShowPopup(UIType::PopupOfflineReward);
    // If the popup did not open, this holds at once and the arrival goes on.
    co_await Until([] { return !UIManager::Instance()->IsOpenUI(UIType::PopupOfflineReward); });
}

// Exists for its constructor, which ties `ShowOnArrival` to its step.
const OnArrival joined(ArrivalStep::OfflineReward, ShowOnArrival);

} // namespace

COMPONENT(UIPopup_OfflineReward);

} // namespace game
