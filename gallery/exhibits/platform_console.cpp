#include "engine/net/http.h"
#include "engine/record/json.h"
#include "engine/widget/toggle.h"
#include "gallery/exhibits/console.h"
#include "game/account/bridge/diagnostics.h"
#include "game/account/bridge/plug_controller.h"
#include "game/account/bridge/replies.h"
#include "game/account/bridge/settings.h"
#include "game/account/rewarded_video.h"
#include "game/account/stand_ins/push_service.h"
#include "game/data/wire/membership.h"
#include "game/startup/web_queue.h"

namespace gallery {
namespace {

using namespace game::KelvoPlus;

const Strings Languages{"KO", "EN", "ZH", "JA"};
const Strings Nations{"KR", "US", "JP", "TW"};
const Strings Providers{"GOOGLE", "FB", "PLAYGAME", "GUEST"};
const Strings LeaveDelays{"0", "1", "2", "3", "4", "5", "6", "7"};

constexpr const char* AlarmMessage = R"({"type":"game","title":"title","content":"content"  , "payload":"payload"})";
constexpr const char* TestAddress = R"({"ip":"192.0.2.1"})";
constexpr const char* TestDownloadTime = R"({"app_id":1,"member_id":1,"time":1000})";
constexpr const char* TestDownloadLog =
    R"({"edge_host":"test","time":1000,"cache_hit_count":1,"cache_miss_count":1,"failed_count":0,"failed_file":""})";

KPPlugController& Bridge()
{
    return *KPPlugController::Instance();
}

template <class Value>
Value ValueOf(const std::string& answer)
{
    return FromJson<Response<Value>>(answer, "the platform's answer", UnknownKeys::Skip).value;
}

/// Tells the platform's log how long the call took.
auto Timed(std::string_view name, auto call)
{
    const ScopeGuard tell([name, start = std::chrono::steady_clock::now()] {
        const std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - start;
        KPUtils::Log(fmt::format("{} took {:.3f} ms", name, taken.count()));
    });
    return call();
}

/// Has a button for each operation of the account platform.
class PlatformConsole : public Console {
public:
    VIEWS(BaseViews<Console>(this), dsa, sharedUdid, useAnalytics)

private:
    void OnStarted() override
    {
        ListenToThePlatform();
        Start(ListenToPush());

        Add("Init", [this] { Init(); });
        AddMembership();
        AddLinks();
        AddPolicies();
        AddPush();
        AddReports();
        AddServices();
    }

    void ListenToThePlatform()
    {
        KPPlugController& bridge = Bridge();
        const auto show = [this](KPAnswers::Listeners& event, std::string heading, bool isSuccess) {
            event.Listen(*this, [=, this](const std::string& text) { LogPanelOpen(heading + text, isSuccess); });
        };
        show(bridge.onViewClose, "OnViewClose \n", true);
        show(bridge.onViewError, "OnViewError \n", false);
        show(bridge.onReceiveNotification, "OnReceiveNotification success\n", true);
        show(bridge.onCredentialStatus, "OnCredentialStatus success\n", true);
        bridge.onInspection.Listen(*this, [](const std::string& text) { KPUtils::Log("OnCheckInspection " + text); });
    }

    Routine ListenToPush()
    {
        game::PushService& push = Service<game::PushService>();
        if (!co_await push.CheckDependencies())
            co_return;
        push.onToken.Listen(*this, [](const std::string&) {
            KPUtils::Log(fmt::format("Received Registration Token: {}", KPUtils::Masked));
        });
        push.onMessage.Listen(*this, [this](const game::PushMessage& message) {
            LogPanelOpen("OnMessageReceived success\n" + message.from, true);
        });
    }

    void Init()
    {
        const KelvoPlusSettings& settings = KelvoPlusSettings::Instance();
        const PropertyBuilder properties{.appId = settings.kelvoPlus.appId,
                                         .appKey = settings.kelvoPlus.appKey,
                                         .appSecret = settings.kelvoPlus.appSecret,
                                         .shareUdid = sharedUdid->IsOn(),
                                         .useAnalytics = useAnalytics->IsOn(),
                                         .useFacebookADTracking = true,
                                         .targetServer = settings.targetServer,
                                         .logLevel = settings.logLevel,
                                         .useDsa = dsa->IsOn(),
                                         .firebaseAuthUse = settings.fbauth.firebaseAuthUse};
        Bridge().Initialize(properties.ToJSON());
        Bridge().CheckAuthCredential();
    }

    void AddMembership()
    {
        Add("LoginByProviderSNS", {{}, "provider", "provider_user_srl"},
            [this](Given given) { Bridge().LoginByProviderSNS(given.text1, given.text2, "", "", Shown()); });
        Add("LoginByProvider", {Providers},
            [this](Given given) { Bridge().LoginByFirebaseAuth(given.choice, Shown()); });
        Add("AutoLoginByProvider", [this] { Bridge().AutoLoginWithFirebaseAuth(Shown()); });
        Add("LoginByGamePlayIdGuest", [this] { Timed(running, [&] { Bridge().LoginByGamePlayIdGuest(Shown()); }); });
        Add("LoginByGamePlayIdGuestCache", [this] {
            KPUtils::Log("member id: " + Timed(running, [&] { return Bridge().LoginByGamePlayIdGuestCache(Shown()); }));
        });
        Add("LogoutWithGooglePlay", [this] { Bridge().LogoutWithGooglePlay(Shown()); });
        Add("LogoutByProvider", [this] { Bridge().LogoutByFirebaseAuth(Shown()); });
        Add("LogoutByProviderSNS", [] { Bridge().LogoutByProviderSNS(); });
        Add("LeaveMember", {LeaveDelays},
            [this](Given given) { Bridge().LeaveMember(Parsed<int32_t>(given.choice), Shown("LeaveNowMember")); });
    }

    void AddLinks()
    {
        Add("LinkSNSWithProvider", {Providers}, [this](Given given) {
            KPEventHandler handler = Shown();
            handler.fail = [self = Ref(*this), show = handler.fail](const std::string& answer) {
                const std::vector<ConflictList> conflicts = ValueOf<LinkValue>(answer).conflict_list;
                if (self && conflicts.size() == 1)
                    self->linkConflict = conflicts.front();
                show(conflicts.size() == 1 ? answer : answer + "\n Exit Swap is only use conflict_list count 1");
            };
            Bridge().LinkSNSWithFirebaseAuth(given.choice, handler);
        });
        Add("UnlinkSNSFromAuth", {Providers},
            [this](Given given) { Bridge().UnlinkSNSFromAuth(given.choice, Shown()); });
        Add("ConflictCheck", {Providers, "provider_user_srl"}, [this](Given given) {
            const auto keep = [this](const std::string& answer) { conflict = ValueOf<ConflictValue>(answer); };
            Bridge().ConflictCheck(given.choice, given.text1, Shown("ConflictChceck", keep));
        });
        Add("SwapMemberGuestToSNS", [this] {
            Ask({.text1 = conflict.provider, .text2 = conflict.provider_user_srl},
                [this](Given given) { Bridge().SwapMemberGuestToSNS(given.text1, given.text2, Shown()); });
        });
        Add("ProviderMemberForSwap", [this] {
            Ask({.text1 = linkConflict.member_id}, [this](Given given) {
                Bridge().FirebaseMemberForSwap(given.text1, linkConflict.provider_sns, linkConflict.provider_sns_srl,
                                               Shown("ExitMemberForSwap", [this](auto&) { linkConflict = {}; }));
            });
        });
    }

    void AddPolicies()
    {
        Add("CheckPublisherPolicy", {Nations},
            [this](Given given) { Bridge().CheckPublisherPolicy(given.choice, Shown()); });
        Add("OpenCustomerCenter", {Languages, "type_cd"},
            [](Given given) { Bridge().OpenCustomerCenter(given.choice, given.text1); });
        Add("OpenTermsAndPolicy", {Nations, "anchor"},
            [](Given given) { Bridge().OpenTermsAndPolicy(given.choice, given.text1); });
        Add("OpenPersonalPolicy", [] { Bridge().OpenPersonalPolicy(); });
        Add("SetPublisherPolicy", [this] { Bridge().SetPublisherPolicy(publisherAgree = !publisherAgree); });

        AddConsent("SetAdvertisePolicyNation", [this](bool agrees) {
            Bridge().SetAdvertisePolicy(agrees, agrees, Nations[nextNation++ % Nations.size()]);
        });
        AddConsent("SetAdvertisePolicy", [](bool agrees) { Bridge().SetAdvertisePolicy(agrees, agrees, agrees); });
        AddConsent("SetAdvertisePolicyLocal", [](bool agrees) { Bridge().SetAdvertisePolicyLocal(agrees, agrees); });
        Add("IsAdvertiseTerm", [this] { ShowFlag("IS AdvertiesTerm", Bridge().IsAdvertiseTerm()); });
        Add("IsAdvertiseNightTerm", [this] { ShowFlag("IS AdvertiseNightTerm", Bridge().IsAdvertiseNightTerm()); });
    }

    void AddPush()
    {
        AddConsent("SetLocalPushAllow", [](bool agrees) { Bridge().SetLocalPushAllow(agrees); });
        Add("IsLocalPushAllow", [this] { ShowFlag("IS LOCAL PUSH ALLOW", Bridge().IsLocalPushAllow()); });
        Add("RegisterAlarm", {{}, "int id", "long ms time"}, [this](Given given) {
            Bridge().RegisterAlarm(Parsed<int32_t>(given.text1), Parsed<int64_t>(given.text2), AlarmMessage);
            alarmIdList.push_back(given.text1);
        });
        Add("CancelAlarm", [this] {
            Ask({alarmIdList}, [this](Given given) {
                Bridge().CancelAlarm(Parsed<int32_t>(given.choice));
                std::erase(alarmIdList, given.choice);
            });
        });
        Add("SetPushGroup", {{}, "PushGroup", "nation_cd"},
            [this](Given given) { Bridge().SetPushGroup(given.text1, given.text2, Shown()); });
        Add("GetPushGroup", [this] { Bridge().GetPushGroup(Shown()); });
        Add("PushTest", [this] { Start(SendPushTest()); });
    }

    void AddReports()
    {
        Add("CheckInspection", [] { Bridge().CheckInspection(); });
        Add("LogTrackingEvent", [] { Bridge().LogTrackingEvent("login", "click"); });
        Add("Request", [this] { Bridge().Request("/geoip/country/code", TestAddress, "GET", false, "", Shown()); });
        Add("SendELK", [] { Bridge().SendELK("downloadtime", TestDownloadTime); });
        Add("SendDownloadLog", [] { Bridge().SendDownloadLog("123", 2, 2, 400, TestDownloadLog); });
        Add("GetAdvertisingID", [this] {
            LogPanelOpen("GetAdvertisingID : " + Timed(running, [] { return Bridge().GetAdvertisingID(); }), true);
        });
        Add("CheckNetworkStatus", [this] {
            const int status = Timed(running, [] { return Bridge().CheckNetworkStatus(); });
            LogPanelOpen(fmt::format("Check Network status = {}", status), true);
        });
    }

    /// Those beside the account platform.
    void AddServices()
    {
        Add("ValidateAD", [this] {
            game::RewardedVideo& video = *game::RewardedVideo::Instance();
            video.InitAD();
            const bool isValid = video.ValidateAD();
            LogPanelOpen(isValid ? "The video service is set up" : "The video service lacks a valid application key",
                         isValid);
        });
        Add("NetRequestRetry", {{"true", "false"}}, [this](Given given) {
            Start(ShowAppConfig());
            Tagged(game::WebQueueTag).Stop(); // The request now waits in a queue that stands still.
            game::NetRequestRetry(given.choice == "true");
        });
    }

    Routine ShowAppConfig()
    {
        const auto document =
            co_await game::NetRequestUrl({World::Current().platform.serviceAddress + "/app-config.json"});
        LogPanelOpen("NetRequestUrl " + (document ? "success\n" + *document
                                                  : "fail\nThe request has been dropped, or nobody answers it"),
                     document.has_value());
    }

    Routine SendPushTest()
    {
        const Pairs form{{"topic", "QA"}, {"title", "QA"}, {"body", Raw("푸시 테스트").ToString()}};
        const std::string address = World::Current().platform.serviceAddress + std::string(game::PushTestPath);
        const HttpReply reply = co_await Fetch(FormPost(address, form));
        LogPanelOpen(reply.IsOk() ? "Form upload complete!" : fmt::format("Form upload failed: {}", reply.status),
                     reply.IsOk());
    }

    /// All of these turn the same consent over.
    void AddConsent(std::string name, std::function<void(bool agrees)> operation)
    {
        Add(name, [=, this] { operation(pushAgree = !pushAgree); });
    }

    /// Shows the answer under the label, or else the operation's name, unless the console is closed by then.
    KPEventHandler Shown(std::string label = "", KPEventHandler::OnListener onSuccess = {})
    {
        const auto listener = [&](bool isSuccess) {
            return [=, self = Ref(*this), name = label.empty() ? running : label](const std::string& answer) {
                if (self && isSuccess && onSuccess)
                    onSuccess(answer);
                if (self)
                    self->LogPanelOpen(name + (isSuccess ? " success\n" : " fail\n") + answer, isSuccess);
            };
        };
        return {listener(true), listener(false)};
    }

    void ShowFlag(std::string question, bool isSet)
    {
        LogPanelOpen(question + (isSet ? " IS TRUE" : " IS FALSE"), isSet);
    }

    View<Toggle> dsa, sharedUdid, useAnalytics;

    ConflictValue conflict;    ///< From the last conflict check, for a guest's swap.
    ConflictList linkConflict; ///< From the last link that failed, for a swap to that member.
    Strings alarmIdList;
    bool pushAgree = false;
    bool publisherAgree = false;
    size_t nextNation = 0;
};

GALLERY_COMPONENT(PlatformConsole);

} // namespace
} // namespace gallery
