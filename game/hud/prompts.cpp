/*
 * Puts questions to the player through the message box and sends the typed answers to the server.
 * Nickname and coupon share one helper, which takes the texts, the routine that sends, and whether
 * the box is stacked. That routine is started on the UIManager, so it runs on after the input
 * callback has returned.
 */
#include "game/hud/prompts.h"

#include "game/account/links.h"
#include "game/core/constants.h"
#include "game/data/data_manager.h"
#include "game/hud/hud_messages.h"
#include "game/server/network_manager.h"
#include "game/ui/red_dots.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

/// If it is stacked, it goes with the scene.
void AskForLine(Text question, Text whenEmpty, Routine (*send)(std::string), bool isStack)
{
    // The text and the routine are captured by value, because the box calls this long after
    // `AskForLine` has returned.
    const auto onInput = [whenEmpty, send](const std::string& typed) {
        // An empty line sends nothing and only shows the hint.
        if (typed.empty())
            UIManager::Instance()->ShowToast(whenEmpty);
        else
            UIManager::Instance()->Start(send(typed));
    };
    UIManager::Instance()->ShowMessageBox({.text = std::move(question), .onInput = onInput}, isStack);
}

Routine SaveNickName(std::string nick)
{
    const Reply<> saved = co_await NetworkManager::API().SavedNickName(nick);
    // This toast is for failures with no reaction of their own. Other failures skip it, but they
    // too end at the next check, so a refused name is never published.
    if (!saved && saved.Error().reaction == Reaction::None)
        UIManager::Instance()->ShowToast(Tr("중복 또는 사용할 수 없는 닉네임입니다."), Sfx::Error);
    if (!saved)
        co_return;
    Publish(PlayerInfoChange::NickName);
    UIManager::Instance()->ShowToast(Tr("{0}님 접속을 환영합니다.", nick));
}

} // namespace

void ShowInputNickNamePopup()
{
    if (DataManager::Instance()->account.nick.empty())
        AskForLine(Tr("닉네임을 입력해주세요."), Tr("닉네임을 입력을 해주세요"), SaveNickName, false);
}

Routine RedeemCoupon(std::string coupon)
{
    // A failed request ends here, before the mail's red dot is raised.
    if (!co_await NetworkManager::API().GetCoupon(coupon))
        co_return;
    RedDotNotificationManager::Instance()->OnNotification(RedDotKey::Post);
    UIManager::Instance()->ShowToast(Tr("쿠폰입력이 완료되었습니다. 우편을 확인해주세요."), Sfx::Get);
}

void ShowInputCouponPopup()
{
    AskForLine(Tr("쿠폰을 입력해주세요."), Tr("쿠폰을 입력을 해주세요"), RedeemCoupon, true);
}

void ShowCafe()
{
    UIManager::Instance()->ShowStringMessageBox({.text = Tr("공식카페로 이동하시겠습니까?"),
                                                 .type = SystemMessageType::OKCANCEL,
                                                 .onOk = OpenOfficialCommunity,
                                                 .okText = Tr("확인"),
                                                 .cancelText = Tr("취소")},
                                                0, true);
}

} // namespace game
