/*
 * Ties a held button to repeated purchases, shows the price on it and refreshes the red dots after
 * a success.
 */
#include "game/growth/buying.h"

#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/ui/goods_icons.h"
#include "game/ui/red_dots.h"
#include "game/ui/screen_helpers.h"

namespace game {

COMPONENT(PriceButton);

void PriceButton::OnHold(HoldClock clock, MenuLock lock, std::function<Attempt<>()> buy)
{
    hold.Attach(Owner().GetOrAdd<Button>(), clock, [this, lock, buy] {
        // Asked before each purchase, so a lock that comes during a hold stops it as well.
        if (GameUtil::IsMenuLock(lock, true))
            return Block();
        if (const Attempt<> attempt = buy()) {
            hold.NoteSuccess();
        } else {
            TellRefusal(attempt.refusal);
            Block();
        }
    });
    hold.onSuccess.Listen(*this, [this] {
        // The dots come first, so listeners of onBought run after their refresh.
        RefreshOpeningDots();
        onBought();
    });
}

void PriceButton::Show(Text price, bool canPay)
{
    cost->SetText(std::move(price));
    // Just the look changes; a press still reaches `buy`, which gives the reason for refusing.
    Owner().GetOrAdd<Button>().SetLook(canPay ? look : "greyButton");
}

void PriceButton::Show(std::string_view currency, Text price, bool canPay)
{
    const SpriteName icon = GoodsIcon(*TableManager::Instance(), currency);
    Show(Tr(fmt::format("<sprite={}> ", icon.ToString())) + price, canPay);
}

void RefreshOpeningDots()
{
    for (const auto key : {RedDotKey::OpeningSkill, RedDotKey::OpeningPotential, RedDotKey::OpeningSystem})
        RedDotNotificationManager::Instance()->Refresh(key);
}

} // namespace game
