/*
 * Deletes the account after a button has been held for three seconds. The hold is a routine of the
 * component, stopped by letting go or sliding off; the deletion it starts is independent of the
 * component. That asks the platform first, then the game's server, and only if both agree is the
 * stored login cleared and the game closed.
 */
#include "engine/scene/template.h"
#include "engine/scene/view.h"
#include "engine/widget/button.h"
#include "game/account/account_manager.h"
#include "game/core/prefs_util.h"
#include "game/core/stored_login.h"
#include "game/server/network_manager.h"
#include "game/server/server_errors.h"
#include "game/server/transport.h"
#include "game/ui/red_dots.h"
#include "game/ui/refusal.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

constexpr double HoldSeconds = 3;
constexpr std::string_view DeletionTag = "delete_account";

// The order matters: if the platform refuses, the game's server is not asked and keeps its
// account. Off mobile there is no platform account to leave, so only the server is asked.
Task<bool> DeleteOnBothServers()
{
    const BusyIndicator busy(Indicator::AtOnce);
    if (World::Current().platform.facts.IsMobile() && !co_await AccountManager::Instance()->RODI_LeaveMember())
        co_return false;
    const Reply<> reply = co_await NetworkManager::API().DeleteAccountReq();
    if (!reply)
        LogWarning("DeleteAccountReq Failed : {} {}", reply.Error().statusECode, reply.Error().errorMessage.ToString());
    co_return static_cast<bool>(reply);
}

void CompleteAppQuit()
{
    // Emptied before the game quits, or the next start would find the login of a deleted account.
    for (const std::string_view key : {StoredLogin::Id, StoredLogin::Site, StoredLogin::FcmToken})
        PrefsUtil::SetString(key, "");
    RedDotNotificationManager::Instance()->AllClearNotificationData();
    UIManager::Instance()->QuitGame();
}

Routine DeleteAccount()
{
    if (co_await DeleteOnBothServers())
        CompleteAppQuit();
    else if (!IsGameEndingOnError()) // Whoever has lost the connection can't know whether it was done.
        TellRefusal("계정을 삭제하지 못했습니다. 다시 시도해 주세요.");
}

/// Deletes the player's account when its button is held until the bar is full. Screens `use` the layout
/// "DeleteAccount".
class Ctr_DeleteAccount : public Component {
public:
    VIEWS(hold, bar)

private:
    void OnCreated() override
    {
        hold->onPress.Listen(*this, [this] { holding.Restart(FillBar()); });
        hold->onLeave.Listen(*this, [this] { holding.Stop(); });
        hold->onRelease.Listen(*this, [this] { holding.Stop(); });
    }

    Routine FillBar()
    {
        // Empties the bar however the routine ends, be it full or stopped halfway.
        const ScopeGuard empty([this] { bar->SetValue(0); });
        const double start = Time().RealSeconds();
        // Measured from the press in real time, so the frame rate doesn't matter. After 1.5
        // seconds the bar stands at 0.5; the first frame at 3 seconds or later ends the loop.
        for (double held = 0; held < HoldSeconds; held = Time().RealSeconds() - start) {
            bar->SetValue(held / HoldSeconds);
            co_await NextFrame();
        }
        // It belongs to no screen: once begun, it is seen through.
        Tagged(DeletionTag).StartUnlessRunning(DeleteAccount(), {{.step = Step::RealTime}});
    }

    View<Button> hold;
    View<Gauge> bar;
    RoutineGroup holding{this, Step::Frame, EndsOn::Deactivation};
};

} // namespace

COMPONENT(Ctr_DeleteAccount);

} // namespace game
