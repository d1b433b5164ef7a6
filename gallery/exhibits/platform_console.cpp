/*
 * Fills a gallery page with buttons that drive the account platform through one bridge. A press
 * runs a lambda that calls the bridge, and its outcome usually reaches the log panel in one of
 * three ways: as a value returned at once, through a handler from Shown() that answers later, or
 * as a note that the call was sent. Events come through listeners set up before the buttons exist.
 * The console remembers conflicts, alarm ids and consents between presses, so a swap or a
 * cancelled alarm builds on what an earlier button left.
 */
#include "engine/net/http.h"
#include "engine/record/json.h"
#include "engine/widget/toggle.h"
#include "gallery/exhibits/console.h"
#include "game/account/bridge/diagnostics.h"
#include "game/account/bridge/params.h"
#include "game/account/bridge/plug_controller.h"
#include "game/account/bridge/replies.h"
#include "game/account/bridge/settings.h"
#include "game/account/rewarded_video.h"
#include "game/account/stand_ins/push_service.h"
#include "game/data/wire/push_message.h"
#include "game/startup/web_queue.h"

namespace gallery {
namespace {

using namespace game::KelvoPlus;

const Strings Languages{"KO", "EN", "ZH", "JA"};
const Strings Nations{"KR", "US", "JP", "TW"};
const Strings Providers{"GOOGLE", "FB", "PLAYGAME", "GUEST"};
const Strings LeaveDelays{"0", "1", "2", "3", "4", "5", "6", "7"};

// RegisterAlarm sends this same text with whatever id and time were typed, so alarms made here
// differ in those two alone.
constexpr const char* AlarmMessage = R"({"type":"game","title":"title","content":"content"  , "payload":"payload"})";
constexpr const char* TestAddress = R"({"ip":"192.0.2.1"})";
constexpr const char* TestDownloadTime = R"({"app_id":1,"member_id":1,"time":1000})";
constexpr const char* TestDownloadLog =
    R"({"edge_host":"test","time":1000,"cache_hit_count":1,"cache_miss_count":1,"failed_count":0,"failed_file":""})";

KPPlugController& Bridge()
{
    return *KPPlugController::Instance();
}

/// Tells the platform's log how long the call took.
auto Timed(std::string_view name, auto call)
{
    // The start is taken as the guard is made and the time is told as it goes, after call() has
    // given its result. The measure ends when call() returns, not when a handler passed to it
    // hears an answer. The name is a view read at the very end, so the string behind it must stay
    // unchanged throughout the call.
    const ScopeGuard tell([name, start = std::chrono::steady_clock::now()] {
        const std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - start;
        KPUtils::Log(fmt::format("{} took {:.3f} ms", name, taken.count()));
    });
    return call();
}

/// Has a button for each operation of the account platform.
class PlatformConsole : public Console {
public:
    VIEWS(BaseViews<Console>(this), title, dsa, sharedUdid, useAnalytics)

private:
    // The listeners come before the buttons, so that an event set off by a first press already has
    // somebody to hear it.
    void OnStarted() override
    {
        title->SetText(title->GetText() + Raw(fmt::format(" {} ({})", KPVersion::VERSION, KPVersion::RELEASE_DATE)));
        KelvoPlusSettings::Instance().logLevel = game::KelvoPlus::LogLevel::DEBUG; // Players' logs are spared it.
        ListenToThePlatform();
        Start(ListenToPush());

        AddSettings();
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
        // The inner listener copies the heading and the outcome, because it runs after this lambda
        // and its arguments are gone.
        const auto show = [this](KPAnswers::Listeners& event, std::string heading, bool isSuccess) {
            event.Listen(*this, [=, this](const std::string& text) { LogPanelOpen(heading + text, isSuccess); });
        };
        show(bridge.onViewClose, "OnViewClose \n", true);
        show(bridge.onViewError, "OnViewError \n", false);
        show(bridge.onReceiveNotification, "OnReceiveNotification success\n", true);
        show(bridge.onCredentialStatus, "OnCredentialStatus success\n", true);
        show(bridge.onInspection, "OnCheckInspection\n", true);
    }

    Routine ListenToPush()
    {
        game::PushService& push = Service<game::PushService>();
        if (!co_await push.CheckDependencies())
            co_return;
        // The parameter has no name because the token must not reach the log; a mask is written in
        // its place.
        push.onToken.Listen(*this, [](const std::string&) {
            KPUtils::Log(fmt::format("Received Registration Token: {}", KPUtils::Masked));
        });
        push.onMessage.Listen(*this, [this](const game::PushMessage& message) {
            LogPanelOpen("OnMessageReceived success\n" + ToJson(message, KPUtils::IndentWidth), true);
        });
        // Subscribing comes last, so that a message that arrives straight away finds its listener.
        // SendPushTest() posts to this same topic, so a test sent from this page can come back
        // through onMessage.
        push.Subscribe(std::string(game::PushTestTopic));
    }

    void Init()
    {
        // Starts from the settings in force and replaces three of them with what the toggles say
        // now. Nothing else here reads the toggles, so one turned later waits for the next press
        // of Init.
        PropertyBuilder properties = PropertyBuilder::Of(KelvoPlusSettings::Instance());
        properties.shareUdid = sharedUdid->IsOn();
        properties.useAnalytics = useAnalytics->IsOn();
        properties.useDsa = dsa->IsOn();
        Bridge().Initialize(properties.ToJSON());
        Bridge().CheckAuthCredential();
    }

    // A question holds a list of choices, then up to two texts for typed fields. So {{}, "JSON"}
    // offers no list and asks for one text, which arrives as text1.
    void AddSettings()
    {
        AddSilent("Init", [this] { Init(); });
        AddSilent("SetProperties", {{}, "JSON"}, [](Given given) { Bridge().SetProperties(given.text1); });
        AddSilent("CheckAuthCredential", [] { Bridge().CheckAuthCredential(); });
        Add("TargetServer", {{"RODI_QA", "RODI_LIVE"}}, [this](Given given) {
            KelvoPlusSettings& settings = KelvoPlusSettings::Instance();
            settings.targetServer = given.choice == "RODI_LIVE" ? RODI_LIVE : RODI_QA;
            LogPanelOpen(fmt::format("{} = {}\n{}", given.choice, settings.targetServer, settings.GetBaseUrl()), true);
        });
        Add("KPParams", {Names<DeviceCd>(), "code", "apple_auth_code"}, [this](Given given) {
            ShowMap(KPParams{.code = given.text1,
                             .appleAuthCode = given.text2,
                             .appId = KelvoPlusSettings::Instance().kelvoPlus.appId,
                             .deviceCd = FromName<DeviceCd>(given.choice)}
                        .ToDictionary());
        });
        Add("ParamBuilder", {Names<ServiceProvider>(), "nickname", "score"}, [this](Given given) {
            ParamBuilder params;
            // The optional is opened without a test, which holds because the choices are the names
            // of this same enum.
            params.Provider(*FromName<ServiceProvider>(given.choice)).Nickname(given.text1).Gender(NameOf(Gender::F));
            if (!given.text2.empty())
                params.Score(Parsed<int64_t>(given.text2));
            ShowMap(params.Build());
        });
    }

    // Calls that answer later are given Shown(), made during the press so that it takes the
    // running operation's name. LoginByProvider thus heads its panel with that name, although it
    // calls LoginByFirebaseAuth.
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
        Add("LoginByGlobalGuest", [this] { Bridge().LoginByGlobalGuest(Shown()); });
        Add("CheckOldMember", {{}, "username", "password"},
            [this](Given given) { Bridge().CheckOldMember(given.text1, given.text2, Shown()); });
        Add("LogoutWithGooglePlay", [this] { Bridge().LogoutWithGooglePlay(Shown()); });
        Add("LogoutByProvider", [this] { Bridge().LogoutByFirebaseAuth(Shown()); });
        AddSilent("LogoutByProviderSNS", [] { Bridge().LogoutByProviderSNS(); });
        Add("LeaveMember", {LeaveDelays}, [this](Given given) {
            Bridge().LeaveMember(Parsed<int32_t>(given.choice), Shown({.label = "LeaveNowMember"}));
        });
    }

    // Two flows meet here, with a memory each. ConflictCheck fills conflict for
    // SwapMemberGuestToSNS, and a failed LinkSNSWithProvider fills linkConflict for
    // ProviderMemberForSwap. The button that finds a conflict has to be pressed before its swap.
    void AddLinks()
    {
        Add("LinkSNSWithProvider", {Providers}, [this](Given given) {
            // Runs on the answer of a failed link. A swap needs exactly one member to go to, so
            // with none or two in the list this throws, Show() adds the message to the panel, and
            // linkConflict keeps what it held.
            const auto keepConflict = [this](const std::string& answer) {
                const std::vector<ConflictList> conflicts = ReadLink(answer).conflict_list;
                if (conflicts.size() != 1)
                    throw DataError(" Exit Swap is only use conflict_list count 1");
                linkConflict = conflicts.front();
            };
            Bridge().LinkSNSWithFirebaseAuth(given.choice, Shown({.onFail = keepConflict}));
        });
        Add("UnlinkSNSFromAuth", {Providers},
            [this](Given given) { Bridge().UnlinkSNSFromAuth(given.choice, Shown()); });
        Add("ConflictCheck", {Providers, "provider_user_srl"}, [this](Given given) {
            // Runs on success alone, so a check that fails leaves the conflict from an earlier one
            // in place.
            const auto keep = [this](const std::string& answer) { conflict = ReadConflict(answer); };
            Bridge().ConflictCheck(given.choice, given.text1, Shown({.label = "ConflictChceck", .onSuccess = keep}));
        });
        Add("SwapMemberGuestToSNS", [this] {
            // The question is put together at the press rather than given to Add, which would fix
            // it when the button is made and the conflict is still empty.
            Ask({.text1 = conflict.provider, .text2 = conflict.provider_user_srl},
                [this](Given given) { Bridge().SwapMemberGuestToSNS(given.text1, given.text2, Shown()); });
        });
        Add("ProviderMemberForSwap", [this] {
            Ask({.text1 = linkConflict.member_id}, [this](Given given) {
                // The two provider values are read from linkConflict when the question is
                // answered, while the member id is whatever the answer says. A swap that succeeds
                // empties linkConflict, so the same one is not offered again.
                Bridge().FirebaseMemberForSwap(
                    given.text1, linkConflict.provider_sns, linkConflict.provider_sns_srl,
                    Shown({.label = "ExitMemberForSwap", .onSuccess = [this](auto&) { linkConflict = {}; }}));
            });
        });
    }

    void AddPolicies()
    {
        Add("CheckPublisherPolicy", {Nations},
            [this](Given given) { Bridge().CheckPublisherPolicy(given.choice, Shown()); });
        Add("OpenCustomerCenter", {Languages, "type_cd"},
            [this](Given given) { ShowFlag(running, Bridge().OpenCustomerCenter(given.choice, given.text1)); });
        Add("OpenTermsAndPolicy", {Nations, "anchor"},
            [](Given given) { Bridge().OpenTermsAndPolicy(given.choice, given.text1); });
        Add("OpenPrivacyPolicy", {Nations}, [](Given given) { Bridge().OpenPrivacyPolicy(given.choice); });
        Add("OpenPersonalPolicy", [] { Bridge().OpenPersonalPolicy(); });
        Add("SetPublisherPolicy", [this] {
            // The flag is turned over first and its new value sent, so the first press agrees and
            // the second withdraws.
            Bridge().SetPublisherPolicy(publisherAgree = !publisherAgree);
            ShowFlag(running, publisherAgree);
        });
        Add("IsPrivacyPolicy", [this] { ShowFlag("IS PrivacyPolicy", Bridge().IsPrivacyPolicy()); });
        Add("IsMobileService", [this] { ShowFlag("IS MobileService", Bridge().IsMobileService()); });

        AddConsent("SetAdvertisePolicyNation", [this](bool agrees) {
            // Nation and consent both move on with a press: from a fresh start it goes KR true, US
            // false, JP true, TW false, then KR true again, as 4 % 4 is 0. Another consent button
            // pressed in between shifts the pairing, because the consent is shared and the nation
            // is not.
            Bridge().SetAdvertisePolicy(agrees, agrees, Nations[nextNation++ % Nations.size()]);
        });
        AddConsent("SetAdvertisePolicy", [](bool agrees) { Bridge().SetAdvertisePolicy(agrees, agrees, agrees); });
        AddConsent("SetAdvertisePolicyLocal", [](bool agrees) { Bridge().SetAdvertisePolicyLocal(agrees, agrees); });
        Add("IsAdvertiseTerm", [this] { ShowFlag("IS AdvertiesTerm", Bridge().IsAdvertiseTerm()); });
        Add("IsAdvertiseNightTerm", [this] {
            const bool agrees = Bridge().IsAdvertiseNightTerm();
            ShowFlag("IS AdvertiseNightTerm", agrees, agrees);
        });
    }

    void AddPush()
    {
        AddConsent("SetPushAllow", [](bool agrees) { Bridge().SetPushAllow(agrees); });
        Add("IsPushAllow", [this] { ShowFlag("IS PUSH ALLOW", Bridge().IsPushAllow()); });
        AddConsent("SetLocalPushAllow", [](bool agrees) { Bridge().SetLocalPushAllow(agrees); });
        Add("IsLocalPushAllow", [this] { ShowFlag("IS LOCAL PUSH ALLOW", Bridge().IsLocalPushAllow()); });
        AddSilent("RegisterAlarm", {{}, "int id", "long ms time"}, [this](Given given) {
            Bridge().RegisterAlarm(Parsed<int32_t>(given.text1), Parsed<int64_t>(given.text2), AlarmMessage);
            // The id is kept as the text that was typed, since CancelAlarm offers these texts as
            // its choices and parses the chosen one again.
            alarmIdList.push_back(given.text1);
        });
        Add("CancelAlarm", [this] {
            Ask({alarmIdList}, [this](Given given) {
                Bridge().CancelAlarm(Parsed<int32_t>(given.choice));
                // Takes out every entry with this text: if 7 was registered twice, one
                // cancellation removes both.
                std::erase(alarmIdList, given.choice);
                ShowSent();
            });
        });
        AddSilent("CancelAllAlarm", [this] {
            Bridge().CancelAllAlarm();
            alarmIdList.clear();
        });
        Add("SetPushGroup", {{}, "PushGroup", "nation_cd"},
            [this](Given given) { Bridge().SetPushGroup(given.text1, given.text2, Shown()); });
        Add("GetPushGroup", [this] { Bridge().GetPushGroup(Shown()); });
        Add("PushPublish", {{}, "member ids", "message"},
            [this](Given given) { Bridge().PushPublish(given.text1, given.text2, Shown()); });
        Add("PushTest", [this] { Start(SendPushTest()); });
    }

    void AddReports()
    {
        Add("CheckInspection", [] { Bridge().CheckInspection(); });
        AddSilent("LogTrackingEvent", [] { Bridge().LogTrackingEvent("login", "click"); });
        Add("Request", [this] {
            Bridge().Request("/geoip/country/code", TestAddress, NameOf(HttpMethod::GET), false, "", Shown());
        });
        AddSilent("SendELK", [] { Bridge().SendELK("downloadtime", TestDownloadTime); });
        AddSilent("SendDownloadLog", [] { Bridge().SendDownloadLog("123", 2, 2, 400, TestDownloadLog); });
        Add("GetAdvertisingID", [this] {
            LogPanelOpen("GetAdvertisingID : " + Timed(running, [] { return Bridge().GetAdvertisingID(); }), true);
        });
        Add("CheckNetworkStatus", [this] {
            const int status = Timed(running, [] { return Bridge().CheckNetworkStatus(); });
            LogPanelOpen(fmt::format("Check Network status = {}", status), true);
        });
        AddSilent("SetUserIdAndProperties", {{}, "user id", "nickname"},
                  [](Given given) { Bridge().SetUserIdAndProperties(given.text1, {{"nickname", given.text2}}); });
        AddSilent("EventTracking", {{}, "event", "value"},
                  [](Given given) { Bridge().EventTracking(given.text1, {{"value", given.text2}}); });
        Add("GrantPermissions", {Names<Permission>()},
            [this](Given given) { Bridge().GrantPermissions({*FromName<Permission>(given.choice)}, Shown()); });
        Add("HasPermissions", {Names<Permission>()}, [this](Given given) {
            // The bridge's list is taken as the permissions still lacking, so an empty one means
            // that the chosen one is granted.
            const bool isGranted = Bridge().HasPermissions({*FromName<Permission>(given.choice)}).empty();
            ShowFlag("HAS " + given.choice, isGranted);
        });
        AddSilent("OpenWebView", {{}, "url"}, [this](Given given) { Bridge().OpenWebView(given.text1, Shown()); });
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
            // The request is started before its queue is stopped, so that one is waiting when
            // NetRequestRetry gets the choice. ShowAppConfig() then shows how that request ends.
            Start(ShowAppConfig());
            Tagged(game::WebQueueTag).Stop(); // The request now waits in a queue that stands still.
            game::NetRequestRetry(given.choice == "true");
        });
    }

    Routine ShowAppConfig()
    {
        const auto [isSuccess, value] =
            co_await game::NetRequestUrl({World::Current().platform.serviceAddress + "/app-config.json"});
        LogPanelOpen(fmt::format("NetRequestUrl {}\n{}", isSuccess ? "success" : "fail", value), isSuccess);
    }

    Routine SendPushTest()
    {
        const Pairs form{
            {"topic", std::string(game::PushTestTopic)}, {"title", "QA"}, {"body", Raw("푸시 테스트").ToString()}};
        const std::string address = World::Current().platform.serviceAddress + std::string(game::PushTestPath);
        const HttpReply reply = co_await Fetch(FormPost(address, form));
        std::string outcome =
            reply.IsOk() ? "Form upload complete!" : fmt::format("Form upload failed: {}", reply.status);
        // This check explains a silence: the note is added where this device cannot hear the
        // message, but success still depends on the server's reply alone.
        if (!co_await Service<game::PushService>().CheckDependencies())
            outcome += "\nOnly a phone hears push messages.";
        LogPanelOpen(outcome, reply.IsOk());
    }

    /// For an operation to which the platform says nothing.
    void AddSilent(std::string name, std::function<void()> operation)
    {
        // If the operation throws, ShowSent() is not reached, so the panel does not claim that
        // something was sent.
        Add(name, [=, this] {
            operation();
            ShowSent();
        });
    }

    void AddSilent(std::string name, Question question, std::function<void(Given)> operation)
    {
        Add(name, question, [=, this](Given given) {
            operation(given);
            ShowSent();
        });
    }

    void ShowSent() { LogPanelOpen(running + " sent", true); }

    /// All of these turn the same consent over.
    void AddConsent(std::string name, std::function<void(bool agrees)> operation)
    {
        Add(name, [=, this] {
            // Turned over before the operation runs, and shared by the consent buttons: if
            // SetPushAllow is pressed first it sends true, and SetLocalPushAllow pressed next
            // sends false.
            operation(pushAgree = !pushAgree);
            ShowFlag(running, pushAgree);
        });
    }

    /// Takes what it needs from an answer. The console adds what it throws.
    using Reader = std::function<void(const std::string& answer)>;

    struct Showing {
        std::string label; ///< If none, the operation's name.
        Reader onSuccess, onFail;
    };

    /// Shows the answer, unless the console is closed by then.
    KPEventHandler Shown(Showing showing = {})
    {
        // The name is settled now, because running may name another operation by the time the
        // answer comes. The listeners copy the name, the heading and the reader, as this
        // function's variables are gone by then, and test their Ref before using the console.
        const auto listener = [&](const char* heading, const Reader& read, bool isSuccess) {
            return [=, self = Ref(*this),
                    name = showing.label.empty() ? running : showing.label](const std::string& answer) {
                if (self)
                    self->Show(name + heading + AnswerInWords(answer), read, answer, isSuccess);
            };
        };
        return {listener(" success\n", showing.onSuccess, true), listener(" fail\n", showing.onFail, false)};
    }

    void Show(std::string text, const Reader& read, const std::string& answer, bool isSuccess)
    {
        // The reader runs before the panel opens, so that its complaint can stand in the same
        // text. A DataError turns even a successful answer into a failure; other exceptions go on
        // to the caller.
        try {
            if (read)
                read(answer);
        } catch (const DataError& error) {
            text += fmt::format("\n{}", error.what());
            isSuccess = false;
        }
        LogPanelOpen(text, isSuccess);
    }

    void ShowMap(const StringMap& params) { LogPanelOpen(running + '\n' + ToJson(params, KPUtils::IndentWidth), true); }

    void ShowFlag(std::string question, bool isSet, bool isSuccess = true)
    {
        // With "IS PUSH ALLOW" and false this reads "IS PUSH ALLOW IS FALSE", shown as a success
        // unless told otherwise, since a plain no is not an error.
        LogPanelOpen(question + (isSet ? " IS TRUE" : " IS FALSE"), isSuccess);
    }

    View<Label> title;
    View<Toggle> dsa, sharedUdid, useAnalytics;

    ConflictValue conflict;    ///< From the last conflict check, for a guest's swap.
    ConflictList linkConflict; ///< From the last link that failed, for a swap to that member.
    // Holds the ids registered from this console; alarms set elsewhere are not among them.
    Strings alarmIdList;
    // Starts as false, so the first consent button pressed sends true, whatever the platform has
    // stored.
    bool pushAgree = false;
    bool publisherAgree = false;
    size_t nextNation = 0;
};

GALLERY_COMPONENT(PlatformConsole);

} // namespace
} // namespace gallery
