#include "game/startup/title_login.h"

#include "game/account/account_manager.h"
#include "game/core/constants.h"
#include "game/core/prefs_util.h"
#include "game/core/stored_login.h"
#include "game/core/system_util.h"
#include "game/server/network_manager.h"
#include "game/server/server_errors.h"
#include "game/startup/app_config.h"
#include "game/ui/ask.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

/// 1 if the last login was to the live services. Their accounts are not those of the staging ones.
constexpr std::string_view WasLiveKey = "LASTSVLIVE";
constexpr std::string_view AppleSite = "apple";
constexpr std::string_view GoogleSite = "google";

Text LoginFailed()
{
    return Tr("로그인에 실패하였습니다. 다시 시도해 주세요.");
}

bool IsPlayerRemembered()
{
    const bool wasLive = PlainSettings().Get<int>(WasLiveKey) == 1;
    return !PrefsUtil::GetString(StoredLogin::Id, "").empty() && wasLive == Service<AppConfig>().rodiLive;
}

/// Tells the log what comes of it, and the player if he is turned away.
Task<bool> AskPlatform(Task<PlatformReply> login, std::string how)
{
    LogInfo("Asking the account platform to sign the player in {}", how);
    const bool isSignedIn = (co_await login).isSuccess;
    LogInfo("The account platform has {} the player in", isSignedIn ? "signed" : "not signed");
    if (!isSignedIn)
        UIManager::Instance()->ShowToast(LoginFailed(), Sfx::Error);
    co_return isSignedIn;
}

/// With the account platform, for as long as it takes.
Task<Auth> SignIn(View<UICanvasTitle> canvas)
{
    AccountManager& account = *AccountManager::Instance();
    if (IsPlayerRemembered() && co_await AskPlatform(account.RODI_AutoLogin(), "as on the last visit"))
        co_return PrefsUtil::GetString(StoredLogin::Site) == AppleSite ? Auth::Apple : Auth::Google;

    while (true) {
        const Auth provider = co_await canvas->ChooseProvider();
        const bool isApple = provider == Auth::Apple;
        co_await account.FcmToken();
        if (co_await AskPlatform(account.RODI_LoginByProvider(isApple), isApple ? "with Apple" : "with Google")) {
            PrefsUtil::SetString(StoredLogin::Id, account.UserId(isApple));
            PrefsUtil::SetString(StoredLogin::Site, isApple ? AppleSite : GoogleSite);
            co_return provider;
        }
    }
}

} // namespace

Task<bool> Login(View<UICanvasTitle> canvas)
{
    Auth auth = Auth::Guest;
    if (World::Current().platform.facts.IsMobile())
        auth = co_await SignIn(canvas);
    const std::string userId =
        auth == Auth::Guest ? SystemUtil::GetUUID().Reveal() : AccountManager::Instance()->UserId(auth == Auth::Apple);

    while (true) {
        canvas->ExplainWait(Tr("게임 서버({0})에 로그인하고 있습니다.", Service<AppConfig>().serverApi));
        const Reply<> login = co_await NetworkManager::API().Login(auth, userId);
        if (login)
            break;
        if (login.Error().EndsGame()) {
            TellIfOffline(login.Error());
            co_return false;
        }
        // OK tries again. If the error has a box of its own, that takes this one's place.
        co_await Ask({LoginFailed()});
    }
    PlainSettings().Set(WasLiveKey, int64_t{Service<AppConfig>().rodiLive});
    co_return true;
}

} // namespace game
