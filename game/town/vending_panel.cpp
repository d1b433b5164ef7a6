/*
 * Runs the vending machine's buttons: a press is checked, the server draws, the gauge fills and a
 * toast names the prize. `drawing` spans the request and the filling, and while it runs further
 * presses are refused and LateTick leaves the label alone. `emptying` resets the full gauge
 * afterwards and is kept apart, so that the next draw need not wait for it.
 */
#include "game/town/vending_panel.h"

#include "engine/scene/template.h"
#include "game/core/amount_text.h"
#include "game/core/audio_manager.h"
#include "game/core/constants.h"
#include "game/core/event_bus.h"
#include "game/data/data_manager.h"
#include "game/hud/unseen_prize.h"
#include "game/server/network_manager.h"
#include "game/ui/help_text.h"
#include "game/ui/refusal.h"
#include "game/ui/screen_helpers.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

// The gauge's full speed. With the first tenth at half speed, filling takes about 0.12 + 0.54 =
// 0.66 seconds.
constexpr double FillsASecond = 1 / 0.6;
constexpr double SlowShare = 0.1; ///< So much of the gauge fills at half the speed.
constexpr double FullSeconds = 0.5;

constexpr std::string_view ApproachSound = "자판기버튼음";
constexpr std::string_view PurchaseSound = "자판기구매음";

constexpr std::string_view Help[] = {
    "자판기에서는 골드, 다이아, 마정석의 재화를 랜덤으로 뽑을 수 있습니다. 보상 재화의 수는 클리어한 스테이지를 "
    "기준으로 한 기본 재화 수에 배수 확률이 랜덤하게 곱해져 지급됩니다. 자판기 사용에 필요한 재화는 억제기 조각으로 "
    "돌연변이 컨텐츠를 통해 획득할 수 있습니다. (※ 주의: 억제기 조각은 차원의 억제기 강화에도 사용되니 참고하시기 "
    "바랍니다.)",
    "",
    "ex) 스테이지 100 클리어 시",
    "1. 재화 확률표에 따라 보상 재화 결정",
    "2. 보상 재화 수=(스테이지 별 기본 재화 수)*(랜덤으로 채택된 배수)",
    "* 최종 클리어한 스테이지를 기준으로 한 기본 재화 수는 공식 카페에서 자세하게 확인할 수 있습니다.",
    "",
    "[재화 확률표]",
    "",
    "- 골드: 45%",
    "- 다이아: 30%",
    "- 마정석: 25%",
    "",
    "[배수 확률표]",
    "- 2배: 50%",
    "- 3배: 30%",
    "- 4배: 15%",
    "- 5배: 5%",
    ""};

// A currency other than these three leaves its word out, and the amount stands alone.
Text PrizeMessage(const DBData::Formula& prize)
{
    const Text currency = prize.money == "gold"  ? Tr("골드를")
                          : prize.money == "dia" ? Tr("다이아를")
                          : prize.money == "ma"  ? Tr("마정석을")
                                                 : Text{};
    return Tr("{0}{1} 획득했습니다.", GameUtil::GetCommaFormat(prize.answer), currency);
}

} // namespace

COMPONENT(VendingPanel);

void VendingPanel::OnCreated()
{
    slotGauge->SetValue(0);
    drawBtn->onClick.Listen(*this, [this] { GetLoadVendingMachine(); });
    slotHelpBtn->onClick.Listen(
        *this, [] { UIManager::Instance()->ShowTooltip(Tr("랜덤 재화 자판기"), TrLines(Help), {}, true); });
}

void VendingPanel::OnActivated()
{
    PlaySound(ApproachSound);
}

void VendingPanel::OnDeactivated()
{
    AudioManager::Instance()->Stop(ApproachSound);
}

void VendingPanel::SetDraws(int count)
{
    draws = count;
    drawBtn->SetText(Tr("{0}회 뽑기", count));
}

void VendingPanel::LateTick()
{
    // The count and the button's look stay as they were before the draw until it is over.
    if (drawing.IsRunning())
        return;
    const int64_t held = DataManager::Instance()->goods.roulette;
    slotGauge.Owner().Get<Label>()->SetText(Raw(fmt::format("{}/{}", GameUtil::GetCommaFormat(held), draws)));
    // Grey is only a look: the button still takes presses, so that GetLoadVendingMachine can tell
    // why it refuses.
    drawBtn->SetLook(held >= draws ? "primaryButton" : "greyButton");
}

void VendingPanel::GetLoadVendingMachine()
{
    if (GameUtil::IsMenuLock(MenuLock::ROULETTE, true))
        return;
    if (drawing.IsRunning())
        return TellRefusal("슬롯머신을 가동중입니다.");
    if (DataManager::Instance()->goods.roulette < draws)
        return TellRefusal("억제기 조각이 부족합니다.");
    PlaySound(PurchaseSound);
    // The count goes along by value, so stepping to another machine during the draw does not
    // change what was asked for.
    drawing.Restart(Draw(draws));
}

Routine VendingPanel::Draw(int count)
{
    const auto won = co_await NetworkManager::API().LoadVendingMachine(count);
    // A failed request leaves without touching the gauge or showing a prize.
    if (!won)
        co_return;

    // The reset left over from the draw before would otherwise drop the gauge to 0 in the middle
    // of this filling.
    emptying.Stop();
    {
        const DBData::Formula& prize = won->formula;
        // `hidden` lives to the end of the block, so it is gone before TopGoodsRefresh is
        // published. The server's "ma" goes by "magic_stone" here.
        const auto hidden = UnseenPrize::Hide(prize.money == "ma" ? "magic_stone" : prize.money, prize.answer);
        for (double fill = 0; fill < 1; fill += Time().Delta() * FillsASecond * (fill <= SlowShare ? 0.5 : 1)) {
            slotGauge->SetValue(fill);
            co_await NextFrame();
        }
    }
    // The loop ends before it draws a value of 1 or more, so the full gauge is set here.
    slotGauge->SetValue(1);
    Publish(UI::TopGoodsRefresh);
    UIManager::Instance()->ShowToast(PrizeMessage(won->formula), Sfx::Get);
    emptying.Restart(EmptyGaugeLater());
}

Routine VendingPanel::EmptyGaugeLater()
{
    co_await Seconds(FullSeconds);
    slotGauge->SetValue(0);
}

} // namespace game
