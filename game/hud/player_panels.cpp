#include "engine/scene/template.h"
#include "engine/widget/button.h"
#include "engine/widget/label.h"
#include "game/core/amount_text.h"
#include "game/core/audio_manager.h"
#include "game/core/event_bus.h"
#include "game/core/sleep_state.h"
#include "game/data/data_manager.h"
#include "game/hud/hud_panel.h"
#include "game/hud/unseen_prize.h"
#include "game/ui/popup_openers.h"
#include "game/ui/ui_type.h"

// The panels that show the player's own numbers. They watch the records, so nobody has to tell them of a change.

namespace game {
namespace {

constexpr double IncomeSeconds = 1;

/// A label that is written only when its amount has changed.
class AmountLabel {
public:
    void Show(double amount)
    {
        if (std::exchange(shown, amount) != amount)
            value->SetText(Raw(GameUtil::GetCommaFormat(amount)));
    }

    VIEWS(value)

private:
    View<Label> value;
    std::optional<double> shown;
};

class GoodsBar : public HudPanel {
public:
    VIEWS(gold, diamond, majang)

private:
    void OnCreated() override
    {
        UIManager::Instance()->goodsBar = {Owner(), [this](bool) { Start(GiveWayToDetails()); }};
        Start(TellOfIncome());
    }

    void LateTick() override
    {
        const GameData::Goods goods = UnseenPrize::LeftOutOf(DataManager::Instance()->goods);
        gold.Show(goods.gold);
        diamond.Show(goods.diamond);
        majang.Show(static_cast<double>(goods.majang));
    }

    Routine GiveWayToDetails()
    {
        Owner().SetActive(false);
        co_await Until([] { return !IsDetailPopupOpen(); });
        Owner().SetActive(true);
    }

    /// The fight pays with every kill, and those who show what the player can afford need not hear of each.
    static Routine TellOfIncome()
    {
        const GameData::Goods& goods = DataManager::Instance()->goods;
        while (true) {
            const std::pair before(goods.gold, goods.majang);
            co_await Seconds(IncomeSeconds);
            if (before != std::pair(goods.gold, goods.majang) && !Service<SleepState>().sleepMode)
                Publish(UI::TopGoodsRefresh);
        }
    }

    AmountLabel gold, diamond, majang;
};

class ProfilePanel : public HudPanel {
public:
    VIEWS(nickname, power)

private:
    void OnCreated() override
    {
        Owner().Get<Button>()->onClick.Listen(*this, [] {
            PlaySound(Sfx::Click);
            ShowPopup(UIType::PopupMyInfo);
        });
    }

    void LateTick() override
    {
        const DataManager& player = *DataManager::Instance();
        power.Show(player.attr.PowerDmg());
        if (shownNick != player.account.nick)
            nickname->SetText(Raw(shownNick = player.account.nick));
    }

    View<Label> nickname;
    AmountLabel power;
    std::string shownNick;
};

} // namespace

COMPONENT(GoodsBar);
COMPONENT(ProfilePanel);

} // namespace game
