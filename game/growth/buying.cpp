#include "game/growth/buying.h"

#include "game/core/game_manager.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/hud/banners.h"
#include "game/hud/hud_messages.h"
#include "game/ui/goods_icons.h"
#include "game/ui/red_dots.h"
#include "game/ui/screen_helpers.h"

namespace game {

COMPONENT(PriceButton);

void PriceButton::OnHold(HoldClock clock, MenuLock lock, std::function<Attempt<>()> buy)
{
    Button& button = Owner().GetOrAdd<Button>();
    hold.Attach(button, clock, [this, lock, buy] {
        if (GameUtil::IsMenuLock(lock, true))
            return Block();
        if (const Attempt<> attempt = buy()) {
            hasBought = true;
        } else {
            TellRefusal(attempt.refusal);
            Block();
        }
    });
    button.onRelease.Listen(*this, [this] {
        if (!std::exchange(hasBought, false))
            return;
        RefreshOpeningDots();
        onBought();
    });
}

void PriceButton::Show(Text price, bool canPay)
{
    cost->SetText(std::move(price));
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

void BeginVisit()
{
    if (!GameManager::Instance()->isUILoadComplete)
        return;
    Publish(HudEvent::AutoBossOff);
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
