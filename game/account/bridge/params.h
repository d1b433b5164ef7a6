#pragma once

#include "game/account/bridge/facade.h"

/// Two ways to collect the parameters of a request to the platform, under its keys and in its formats.
namespace game::KelvoPlus {

NAMED_ENUM(DeviceCd, IPHONE, IPAD, ANDROID, WEB, WP, WINDOWS, WINPC)
NAMED_ENUM(PlatformCd, IPHONE, IPAD, ANDROID, WEB, WP, WINDOWS)
NAMED_ENUM(Locale, KR, EN, JP)
NAMED_ENUM(SnsCd, TWT, FB, GOOGLE, PARTNER3, PARTNER4, PARTNER5, PARTNER6, PARTNER7, PARTNER8, PARTNER9, PARTNER10,
           PARTNER11, PARTNER12, PARTNER13, PARTNER14, PARTNER15, PARTNER16, PARTNER17, PARTNER18, PARTNER19, PARTNER20)
NAMED_ENUM(ServiceProvider, facebook, google, naver, kakao, kelvoplus, bbm, gamecenter)
NAMED_ENUM(HttpMethod, POST, GET)
NAMED_ENUM(Gender, F, M)

/// A value as the platform reads it. An empty text, or an optional that is not set, has none and is left out.
struct ParamText : std::optional<std::string> {
    ParamText(const std::string& text) : optional(text.empty() ? optional() : text) {}
    ParamText(const optional& text) : optional(text) {}
    ParamText(int64_t number) : optional(std::to_string(number)) {}
    template <class Enum>
        requires std::is_enum_v<Enum>
    ParamText(Enum value) : optional(NameOf(value))
    {}
    template <class T>
    ParamText(const std::optional<T>& value) : ParamText(value ? ParamText(*value) : ParamText(optional()))
    {}
};

std::string YesNo(std::optional<bool> flag);
std::string TrueFalse(std::optional<bool> flag);

struct KPParams {
    /// Throws a `std::invalid_argument` if both `code` and `appleAuthCode` are set, which share a key.
    StringMap ToDictionary() const;

    std::string appKey, appSecret, appVersion, udid, accessToken, checkToken, osVersion, extraInfo, deviceToken,
        externUserSrl, memberId, memberIds, member_ids, code, providerClientId, providerUserSrl, providerAccessToken,
        providerRefreshToken, appleAuthCode, token, packageList, option1, option2, option3, option4, option5, captcha,
        feeling, accountSrl, version, data, gameAuth, referrer, deviceId, rewardId, snsUserSrl;
    std::optional<std::string> provider; ///< Also written when it is set and empty.
    std::optional<int32_t> appId, start, size, depth;
    std::optional<int64_t> score, chosenMemberId, districtSrl, countrySrl;
    std::optional<bool> use, ad, adNight, mobSvc, privacy, isForce, agreeMarketing, agreeMobileService, agreeRodi,
        agreePrivacy, merge, adTermsAgree, adNightAgree, isReview, rewardOnly, block, useYn;
    std::optional<DeviceCd> deviceCd;
    std::optional<PlatformCd> platformCd;
    std::optional<SnsCd> snsCd;
    std::optional<Locale> locale;

    // Callers may set these, but no request has a key for them.
    std::string releaseymd, itemTitle, memberCi;
    std::optional<bool> allow, deletePp, deleteContact;
};

class ParamBuilder {
    using Str = const std::string&;

public:
    explicit ParamBuilder(Str accessToken = "") { AccessToken(accessToken); }
    ParamBuilder(Str appId, Str appKey, Str appSecret) { AppId(appId).AppKey(appKey).AppSecret(appSecret); }

    StringMap Build() const { return params; }

    std::string itemTitle; ///< No request has a key for it.

    // clang-format off
    ParamBuilder& AppId(Str v)                        { return Put("app_id", v); }
    ParamBuilder& AppKey(Str v)                       { return Put("app_key", v); }
    ParamBuilder& AppSecret(Str v)                    { return Put("app_secret", v); }
    ParamBuilder& AppVersion(Str v)                   { return Put("app_ver", v); }
    ParamBuilder& Udid(Str v)                         { return Put("udid", v); }
    ParamBuilder& AccessToken(Str v)                  { return Put("access_token", v); }
    ParamBuilder& Email(Str v)                        { return Put("email", v); }
    ParamBuilder& Password(Str v)                     { return Put("passwd", v); }
    ParamBuilder& OsVersion(Str v)                    { return Put("os_ver", v); }
    ParamBuilder& DeviceCd(KelvoPlus::DeviceCd v)     { return Put("device_cd", v); }
    ParamBuilder& Locale(KelvoPlus::Locale v)         { return Put("locale", v); }
    ParamBuilder& ExtraInfo(Str v)                    { return Put("extra_info", v); }
    ParamBuilder& DeviceToken(Str v)                  { return Put("device_token", v); }
    ParamBuilder& ExternAccessToken(Str v)            { return Put("extern_access_token", v); }
    ParamBuilder& MemberId(Str v)                     { return Put("member_id", v); }
    ParamBuilder& MemberIds(Str v)                    { return Put("memberIds", v); }
    ParamBuilder& Member_Ids(Str v)                   { return Put("member_ids", v); }
    ParamBuilder& Allow(bool v)                       { return Put("allow", TrueFalse(v)); }
    ParamBuilder& Message(Str v)                      { return Put("message", v); }
    ParamBuilder& Nickname(Str v)                     { return Put("nickname", v); }
    ParamBuilder& ProfileImgUrl(Str v)                { return Put("profile_img_url", v); }
    ParamBuilder& PhoneNumber(Str v)                  { return Put("phone_number", v); }
    ParamBuilder& Code(Str v)                         { return Put("code", v); }
    ParamBuilder& Use(bool v)                         { return Put("use", TrueFalse(v)); }
    ParamBuilder& AppFriendOnly(bool v)               { return Put("app_friend_only", v ? 1 : 0); }
    ParamBuilder& KPFriendOnly(bool v)                { return Put("kp_friend_only", YesNo(v)); }
    ParamBuilder& Score(int64_t v)                    { return Put("score", v); }
    ParamBuilder& ItemTitle(Str v)                    { return itemTitle = v, *this; }
    ParamBuilder& Start(int32_t v)                    { return Put("start", v); }
    ParamBuilder& Size(int32_t v)                     { return Put("size", v); }
    ParamBuilder& NewFriend(bool v)                   { return Put("new_friend", YesNo(v)); }
    ParamBuilder& Provider(ServiceProvider v)         { return Put("provider", v); }
    ParamBuilder& ProviderClientId(Str v)             { return Put("provider_client_id", v); }
    ParamBuilder& ProviderUserSrl(Str v)              { return Put("provider_user_srl", v); }
    ParamBuilder& ProviderAccessToken(Str v)          { return Put("provider_access_token", v); }
    ParamBuilder& ProviderRefreshToken(Str v)         { return Put("provider_refresh_token", v); }
    ParamBuilder& Ci(Str v)                           { return Put("ci", v); }
    ParamBuilder& CiIssueDate(Str v)                  { return Put("ci_issue_date", v); }
    ParamBuilder& Ad(bool v)                          { return Put("ad_yn", YesNo(v)); }
    ParamBuilder& AdNight(bool v)                     { return Put("ad_night_yn", YesNo(v)); }
    ParamBuilder& MemberCi(Str v)                     { return Put("member_ci", v); }
    ParamBuilder& ChosenMemberId(int64_t v)           { return Put("chosen_member_id", v); }
    ParamBuilder& MobSvc(bool v)                      { return Put("mob_svc_yn", YesNo(v)); }
    ParamBuilder& Privacy(bool v)                     { return Put("privacy_yn", YesNo(v)); }
    ParamBuilder& Offline(Str v)                      { return Put("offline", v); }
    ParamBuilder& IsForce(bool v)                     { return Put("is_force", YesNo(v)); }
    ParamBuilder& Gender(Str v)                       { return Put("gender", v); }
    ParamBuilder& DistrictSrl(int64_t v)              { return Put("district_srl", v); }
    ParamBuilder& CountrySrl(int64_t v)               { return Put("country_srl", v); }
    ParamBuilder& Depth(int32_t v)                    { return Put("depth", v); }
    // clang-format on

private:
    ParamBuilder& Put(Str key, const ParamText& text);

    StringMap params{{"device_cd", "IPHONE"}, {"locale", "KR"}};
};

} // namespace game::KelvoPlus
