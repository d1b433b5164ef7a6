/*
 * Turns the platform bridge's callbacks into tasks that can be awaited, and keeps what a login
 * yields. Init_RODI comes first: it starts fetching the push token, listens to the bridge and then
 * initialises it. Both ways of signing in go through Request and then CheckLoginResult, which
 * fills the login ids here and hands the access token and nation to NetworkManager. Leaving is
 * remembered in hasLeft until the next good login clears it.
 */
#include "game/account/account_manager.h"

#include "game/account/bridge/plug_controller.h"
#include "game/account/bridge/replies.h"
#include "game/account/bridge/settings.h"
#include "game/account/stand_ins/push_service.h"
#include "game/core/localized_manager.h"
#include "game/core/prefs_util.h"
#include "game/core/stored_login.h"
#include "game/server/network_manager.h"

#include <nlohmann/json.hpp>

namespace game {

using namespace KelvoPlus;

namespace {

constexpr double PushTokenPatience = 5;
constexpr std::string_view UnknownNation = "G9";

KPPlugController& Bridge()
{
    return *KPPlugController::Instance();
}

/// `send` is given the handler, and tells whether the request went out.
Answer<PlatformReply> Request(std::string_view what, const std::function<bool(KPEventHandler)>& send)
{
    // The handlers hold copies of this answer, and whichever is called completes it for the
    // caller. `what` is kept as a view until then, so it must outlive the request; the callers
    // pass literals.
    const Answer<PlatformReply> answer;
    const auto succeed = [answer](const std::string& text) { answer({true, Secret(text)}); };
    const auto fail = [answer, what](const std::string& text) {
        LogWarning("{} fail : {}", what, CodesInWords(text));
        answer({false, Secret(text)});
    };
    if (!send({succeed, fail})) {
        LogWarning("{} fail : switched off in the settings", what);
        // Answered here because no handler will be called for a request that was not sent, and the
        // caller would wait forever.
        answer();
    }
    return answer;
}

/// By the device's language, not the game's.
std::string PolicyNation()
{
    switch (SystemLanguage()) {
    case Language::Japanese: return "JP";
    case Language::ChineseTraditional: return "TW";
    default: return "US";
    }
}

/// A text or a number as text; anything else is empty.
std::string TextAt(const Json& json, const char* path)
{
    // A path that is missing, or leads through something that is no object or array, gives null
    // and so an empty text. The number 42 gives "42".
    const Json::json_pointer pointer(path);
    const Json found = json.contains(pointer) ? json[pointer] : Json();
    return found.is_string() ? found.get<std::string>() : found.is_number() ? found.dump() : "";
}

} // namespace

void AccountManager::Init_RODI(bool isLive)
{
    // The exchange sets the flag and yields its former value, so a second call returns before it
    // can add listeners twice.
    if (std::exchange(isRodiInit, true))
        return;
    Start(GetPushToken());

    KPPlugController& bridge = Bridge();
    // Listening comes before Initialize, so that messages raised while the bridge starts are
    // logged too.
    for (const auto& [listeners, name] : {std::pair{&bridge.onViewClose, "OnViewClose"},
                                          {&bridge.onViewError, "OnViewError"},
                                          {&bridge.onInspection, "OnCheckInspection"},
                                          {&bridge.onReceiveNotification, "OnReceiveNotification"},
                                          {&bridge.onCredentialStatus, "OnCredentialStatus"}})
        listeners->Listen(*this, [name](const std::string& message) { LogInfo("{} {}", name, message); });

    // Starts from the shipped settings; the lines below override single properties before the
    // whole is sent as JSON.
    PropertyBuilder properties = PropertyBuilder::Of(KelvoPlusSettings::Instance());
    properties.targetServer = isLive ? RODI_LIVE : RODI_QA;
    properties.shareUdid = false;
    properties.useAnalytics = true;
    properties.useDsa = true;
    bridge.Initialize(properties.ToJSON());
    bridge.CheckAuthCredential();
    // Stands until a login reply names the member's nation.
    NetworkManager::Instance()->nation = UnknownNation;
}

Routine AccountManager::GetPushToken()
{
    PushService& push = Service<PushService>();
    if (!co_await push.CheckDependencies())
        co_return LogInfo("This device has no push service");
    LogInfo("check dependency success");

    // Empty tokens are ignored, so one cannot wipe out a token that came earlier.
    const auto keep = [this](const std::string& token) {
        if (!token.empty())
            pushToken = token;
    };
    // Registered before the token is asked for, so one announced during the wait is kept as well.
    push.onToken.Listen(*this, keep);
    push.onMessage.Listen(*this,
                          [](const PushMessage& message) { LogInfo("Received a new message from: {}", message.from); });
    keep(co_await push.GetToken());
    if (pushToken.empty())
        LogWarning("The push service has given no token");
}

Task<std::string> AccountManager::FcmToken()
{
    if (PrefsUtil::GetString(StoredLogin::FcmToken, "").empty()) {
        LogInfo("Waiting for the push token");
        // A deadline in real time, 5 seconds from now. If it passes, nothing is stored, and the
        // next call waits afresh.
        const double limit = Time().RealSeconds() + PushTokenPatience;
        co_await Until([&] { return !pushToken.empty() || Time().RealSeconds() >= limit; });
        if (!pushToken.empty())
            PrefsUtil::SetString(StoredLogin::FcmToken, pushToken);
    }
    co_return PrefsUtil::GetString(StoredLogin::FcmToken, "");
}

Task<> AccountManager::RODI_CheckTermPrivacy()
{
    if (!World::Current().platform.facts.IsMobile())
        co_return;
    // The answer only says that the page was shown; what the player has agreed to must be asked for.
    Bridge().CheckPublisherPolicy(
        PolicyNation(),
        {[](const std::string&) { LogInfo("CheckPublisherPolicy success"); },
         [](const std::string& reply) { LogWarning("CheckPublisherPolicy fail : {}", CodesInWords(reply)); }});
    // Neither wait has a time limit. They run one after the other, but the order of consent is
    // free: if the second was given first, its wait ends as soon as it is reached.
    co_await Until([] { return Bridge().IsPrivacyPolicy(); });
    LogInfo("Agree PrivacyPolicy");
    co_await Until([] { return Bridge().IsMobileService(); });
    LogInfo("Agree MobileService");
}

Task<PlatformReply> AccountManager::RODI_LoginByProvider(bool isApple)
{
    co_return CheckLoginResult(co_await Request("Login", [&](KPEventHandler handler) {
        return Bridge().LoginByFirebaseAuth(isApple ? "APPLE" : "GOOGLE", handler);
    }));
}

Task<PlatformReply> AccountManager::RODI_AutoLogin()
{
    co_return CheckLoginResult(co_await Request(
        "AutoLogin", [](KPEventHandler handler) { return Bridge().AutoLoginWithFirebaseAuth(handler); }));
}

PlatformReply AccountManager::CheckLoginResult(PlatformReply reply)
{
    if (!reply)
        return reply;
    // With exceptions switched off, malformed text gives a discarded value in which TextAt finds
    // nothing, so it ends as a failure below rather than a throw.
    const Json json = Json::parse(reply.text.Reveal(), nullptr, false);
    const std::string memberId = TextAt(json, "/value/member/member_id");
    const std::string accessToken = TextAt(json, "/value/access_token");
    // Checked before any member is assigned, so a reply without an id or token leaves the earlier
    // login's data as it was.
    if (memberId.empty() || accessToken.empty()) {
        LogWarning("The account platform's login names no member, or has no token");
        reply.isSuccess = false;
        return reply;
    }

    // A field the reply lacks falls back to the given value: a login that lists no Apple id keeps
    // the rodiLoginIdApple already held.
    const auto textOr = [&](const char* path, std::string_view otherwise) {
        const std::string text = TextAt(json, path);
        return text.empty() ? std::string(otherwise) : text;
    };
    rodiLoginId = memberId;
    rodiLoginIdGoogle = textOr("/value/firebase_info/google_list/0", rodiLoginIdGoogle);
    rodiLoginIdApple = textOr("/value/firebase_info/apple_list/0", rodiLoginIdApple);
    NetworkManager::Instance()->accessToken = Secret(accessToken);
    NetworkManager::Instance()->nation = textOr("/value/member/reg_nation", UnknownNation);
    // A new login makes leaving possible again; otherwise RODI_LeaveMember would report success
    // without asking the platform.
    hasLeft = false;
    return reply;
}

std::string AccountManager::UserId(bool isApple) const
{
    if (!isApple)
        return rodiLoginIdGoogle;
    // Works on a copy, so the member keeps its dots: "001.ab.02" is returned as "001_ab_02".
    std::string id = rodiLoginIdApple;
    std::ranges::replace(id, '.', '_');
    return id;
}

Task<PlatformReply> AccountManager::RODI_LeaveMember()
{
    const auto leaveAtOnce = [](KPEventHandler handler) { return Bridge().LeaveMember(0, handler); };
    if (hasLeft)
        co_return {.isSuccess = true};
    PlatformReply reply = co_await Request("LeaveMember", leaveAtOnce);
    // A refusal leaves this false, so the next call sends the request again; after a success,
    // later calls return early.
    hasLeft = reply.isSuccess;
    co_return reply;
}

void AccountManager::RODI_OpenCS()
{
    // `at` throws for a language without an entry, so one added to the game needs a code here too.
    static const std::map<Language, std::string> Codes{{Language::Korean, "KO"},
                                                       {Language::English, "EN"},
                                                       {Language::Japanese, "JA"},
                                                       {Language::ChineseTraditional, "ZH"}};
    Bridge().OpenCustomerCenter(Codes.at(LocalizedManager::Instance()->CurLanguage()), "b");
}

} // namespace game
