#pragma once

#include "game/account/bridge/answers.h"
#include "game/account/bridge/facade.h"
#include "game/core/secret.h"
#include "game/core/singletons.h"

namespace game::KelvoPlus {

NAMED_ENUM(Permission, READ_CALENDAR, WRITE_CALENDAR, CAMERA, READ_CONTACTS, WRITE_CONTACTS, GET_ACCOUNTS,
           ACCESS_FINE_LOCATION, ACCESS_COARSE_LOCATION, RECORD_AUDIO, READ_PHONE_STATE, CALL_PHONE, READ_CALL_LOG,
           WRITE_CALL_LOG, ADD_VOICEMAIL, USE_SIP, PROCESS_OUTGOING_CALLS, BODY_SENSORS, SEND_SMS, RECEIVE_SMS,
           READ_SMS, RECEIVE_WAP_PUSH, RECEIVE_MMS, READ_EXTERNAL_STORAGE, WRITE_EXTERNAL_STORAGE)

/// The operations of the account platform, each as a call of one of the facade's methods. What the facade throws
/// reaches the caller.
class KPPlugController : public Singletons<KPPlugController>, public KPAnswers {
    using Handler = KPEventHandler;
    using Str = const std::string&;

    /// An argument that is sent as the id under which the handler waits.
    struct Id {
        Handler handler;
        std::optional<Slot> slot;
    };
    using Arguments = std::vector<std::variant<FacadeValue, Id, Secret>>;

    // The log names the operation that calls these.
    FacadeValue Send(std::string_view method, Arguments arguments = {}, const char* operation = __builtin_FUNCTION());
    bool SendFederated(std::string_view method, Arguments arguments, const char* operation = __builtin_FUNCTION());
    template <class Result>
    Result Ask(std::string_view method, Arguments arguments = {}, const char* operation = __builtin_FUNCTION())
    {
        return std::get<Result>(Send(method, std::move(arguments), operation));
    }

    void SendProperties(Str json, const char* operation = __builtin_FUNCTION());
    void OnCreated() override;

public:
    void Initialize(Str jsonString) { SendProperties(jsonString); }
    void SetProperties(Str jsonString) { SendProperties(jsonString); }

    // clang-format off
    // Policies and help
    void CheckPublisherPolicy(Handler h)             { Send("checkPublisherPolicy", {Id{h, Slot::onCheckPublisherPolicy}}); }
    void CheckPublisherPolicy(Str nation, Handler h) { Send("checkPublisherPolicy", {Id{h, Slot::onCheckPublisherPolicy}, nation}); }
    void SetPublisherPolicy(bool agree)              { Send("setPublisherPolicy", {agree}); }
    bool IsPrivacyPolicy()                           { return Ask<bool>("isPrivacyPolicy"); }
    bool IsMobileService()                           { return Ask<bool>("isMobileService"); }
    bool IsAdvertiseTerm()                           { return Ask<bool>("isAdvertiseTerm"); }
    bool IsAdvertiseNightTerm()                      { return Ask<bool>("isAdvertiseNightTerm"); }
    void SetAdvertisePolicy(bool ads, bool atNight)  { Send("setAdvertisePolicy", {ads, atNight}); }
    void SetAdvertisePolicy(bool ads, bool atNight, std::variant<bool, std::string> isShowOrNation);
    void SetAdvertisePolicyLocal(bool ads, bool atNight) { Send("setAdvertisePolicyLocal", {ads, atNight}); }
    void OpenTermsAndPolicy(Str nation = "", Str anchor = "");
    void OpenPrivacyPolicy(Str nation)               { Send("openPrivacyPolicy", {nation}); }
    void OpenPersonalPolicy()                        { Send("openPersonalPolicy"); }
    bool OpenCustomerCenter(Str language = "", Str type = "") { return Ask<bool>("openCustomerCenter", {language, type}); }

    // Through an identity provider. They give false if the settings have that switched off: no answer will come.
    bool LoginByFirebaseAuth(Str provider, Handler h)     { return SendFederated("loginByFirebaseAuth", {Id{h, Slot::onLogin}, provider}); }
    bool AutoLoginWithFirebaseAuth(Handler h)             { return SendFederated("autoLoginWithFirebaseAuth", {Id{h, Slot::onLogin}}); }
    bool LogoutByFirebaseAuth(Handler h)                  { return SendFederated("logoutByFirebaseAuth", {Id{h, Slot::onLogout}}); }
    bool LinkSNSWithFirebaseAuth(Str provider, Handler h) { return SendFederated("linkSNSWithFirebaseAuth", {Id{h, Slot::onLink}, provider}); }
    bool UnlinkSNSFromAuth(Str provider, Handler h)       { return SendFederated("unlinkSNSFromAuth", {Id{h, Slot::onUnlink}, provider}); }
    bool LeaveMember(int32_t delayDay, Handler h)         { return SendFederated("leaveMember", {Id{h, Slot::onLeave}, delayDay}); }
    bool FirebaseMemberForSwap(Str conflictMemberId, Str provider, Str snsSrl, Handler h)
        { return SendFederated("firebaseMemberForSwap", {Id{h, Slot::onSwap}, conflictMemberId, provider, snsSrl}); }

    // Other ways to sign in
    void LoginByGamePlayIdGuest(Handler h)             { Send("loginByGamePlayIdGuest", {Id{h, Slot::onLogin}}); }
    std::string LoginByGamePlayIdGuestCache(Handler h) { return Ask<std::string>("loginByGamePlayIdGuestCache", {Id{h, Slot::onLogin}}); }
    void LoginByGlobalGuest(Handler h)                 { Send("loginByGlobalGuest", {Id{h, Slot::onLogin}}); }
    void LogoutWithGooglePlay(Handler h)               { Send("logoutWithGooglePlay", {Id{h, Slot::onLogin}}); }
    void LoginByProviderSNS(Str provider, Str userSrl, Str token, Str tokenSecret, Handler h)
        { Send("LoginByProviderSNS", {Id{h, Slot::onLogin}, provider, userSrl, Secret{token}, Secret{tokenSecret}}); }
    void LogoutByProviderSNS()                                      { Send("LogoutByProviderSNS"); }
    void ConflictCheck(Str provider, Str userSrl, Handler h)        { Send("ConflictCheck", {Id{h}, provider, userSrl}); }
    void SwapMemberGuestToSNS(Str provider, Str userSrl, Handler h) { Send("swapMemberGuestToSNS", {Id{h, Slot::onLogin}, provider, userSrl}); }
    void CheckOldMember(Str username, Str password, Handler h)      { Send("checkOldMember", {Id{h}, username, Secret{password}}); }

    // Push messages and alarms
    bool IsPushAllow()                 { return Ask<bool>("isPushAllow"); }
    void SetPushAllow(bool allow)      { Send("setPushAllow", {allow}); }
    bool IsLocalPushAllow()            { return Ask<bool>("isLocalPushAllow"); }
    void SetLocalPushAllow(bool allow) { Send("setLocalPushAllow", {allow}); }
    void GetPushGroup(Handler h)       { Send("getPushGroup", {Id{h}}); }
    void SetPushGroup(Str group, Str locale, Handler h)                  { Send("setPushGroup", {Id{h}, locale, group}); }
    void RegisterAlarm(int32_t alarmId, int64_t interval, Str jsonMessage) { Send("registerAlarm", {alarmId, interval, jsonMessage}); }
    void CancelAlarm(int32_t alarmId)  { Send("cancelAlarm", {alarmId}); }
    void CancelAllAlarm()              { Send("cancelAllAlarm"); }

    // Analytics
    void LogTrackingEvent(Str category, Str action) { Send("logTrackingEvent", {category, action}); }
    void SendELK(Str type, Str json)                { Send("sendelk", {type, json}); }
    void SendDownloadLog(Str appVersion, int32_t status, int32_t fileCount, int32_t fileSize, Str json)
        { Send("sendDownloadLog", {appVersion, status, fileCount, fileSize, json}); }
    std::string GetAdvertisingID()                  { return Ask<std::string>("getAdvertisingID"); }

    // The service and the device
    void CheckInspection()       { Send("checkInspection"); }
    int32_t CheckNetworkStatus() { return Ask<int32_t>("checkNetworkStatus"); }
    void Request(Str path, Str json, Str method, bool requireAccessToken, Str extraInfo, Handler h)
        { Send("request", {path, Secret{json}, method, requireAccessToken, extraInfo, Id{h}}); }
    // clang-format on

    /// These two throw a `std::invalid_argument` if a text or the parameters are missing, if the properties already
    /// have an "appId", or if the platform has not been told to use analytics.
    void SetUserIdAndProperties(Str userId, StringMap userProperties = {});
    void EventTracking(Str eventName, const StringMap& eventParam);

    void GrantPermissions(const std::vector<Permission>& permissions, Handler h);
    /// Those that are not granted.
    std::vector<Permission> HasPermissions(std::vector<Permission> permissions);

    // The platform has no method for these three. The first two are only logged; the last throws.
    void CheckAuthCredential();
    void OpenWebView(Str url, Handler h);
    void PushPublish(Str memberIds, Str message, Handler h);

    std::unique_ptr<KPFacade> kpFacade;

private:
    bool usesAnalytics = false;
};

} // namespace game::KelvoPlus
