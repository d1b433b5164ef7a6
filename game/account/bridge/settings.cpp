/*
 * Keeps the game's credentials and options for the account platform, and turns them into the
 * properties the platform is told at its start. Instance() hands out one shared set, loaded from
 * the shipped file. PropertyBuilder::Of() copies from it, so a later change to the settings needs
 * a new builder. ToJSON() gives the text of Build(), and PropertiesForLog() masks the secrets in
 * such text.
 */
#include "game/account/bridge/settings.h"

#include "game/account/bridge/diagnostics.h"
#include "game/core/shipped_settings.h"

#include <nlohmann/json.hpp>

namespace game::KelvoPlus {
namespace {

// Spelled as Build() writes them: a key that is not listed here is logged as it is.
constexpr std::array SecretProperties{"app_key", "app_secret", "external_platform_session_id", "external_access_token"};

struct LoadedSettings {
    LoadedSettings()
    {
        // With the defaults nobody could sign in through a provider, so they are the last resort.
        for (const UnknownKeys rule : {UnknownKeys::Refuse, UnknownKeys::Skip}) {
            // A file with an unknown key is refused and logged in the first round, then read in
            // the second. So one logged error doesn't yet mean that the defaults are in use.
            try {
                settings = ShippedSettings<KelvoPlusSettings>("KelvoPlusSettings.json", rule);
                return;
            } catch (const DataError& error) {
                LogError("{}", error.what());
            }
        }
    }

    KelvoPlusSettings settings;
};

} // namespace

KelvoPlusSettings& KelvoPlusSettings::Instance()
{
    return Service<LoadedSettings>().settings;
}

bool KelvoPlusSettings::IsValid() const
{
    // The default id 0 counts as missing. Only the first gap is named: with neither id nor key,
    // the log says ID.
    const std::string_view missing = kelvoPlus.appId < 1           ? "ID"
                                     : kelvoPlus.appKey.empty()    ? "Key"
                                     : kelvoPlus.appSecret.empty() ? "Secret"
                                                                   : "";
    if (!missing.empty())
        LogError("You didn't specify a KelvoPlus App {}.", missing);
    return missing.empty();
}

std::string KelvoPlusSettings::GetBaseUrl() const
{
    return targetServer == RODI_QA ? qaBaseUrl : targetServer == RODI_LIVE ? liveBaseUrl : "";
}

PropertyBuilder PropertyBuilder::Of(const KelvoPlusSettings& settings)
{
    // Whatever is not named here keeps the builder's default. So externalPlatformCode stays KAKAO,
    // and Build() writes it unless the caller sets NONE.
    return {.appId = settings.kelvoPlus.appId,
            .appKey = settings.kelvoPlus.appKey,
            .appSecret = settings.kelvoPlus.appSecret,
            .useFacebookADTracking = true,
            .targetServer = settings.targetServer,
            .logLevel = settings.logLevel,
            .firebaseAuthUse = settings.fbauth.firebaseAuthUse};
}

Json PropertyBuilder::Build() const
{
    // Unlike the optional properties below, these are written even when unset: a key or secret
    // without a value becomes null.
    Json json{{"app_id", appId},
              {"app_key", appKey ? Json(*appKey) : Json()},
              {"app_secret", appSecret ? Json(*appSecret) : Json()}};
    // A switch set to false is written; only one without a value is left out.
    const auto add = Overloaded{
        [&](const char* key, std::optional<bool> flag) {
            if (flag)
                json[key] = *flag;
        },
        [&](const char* key, const std::string& text) {
            if (!text.empty())
                json[key] = text;
        },
    };
    add("display_sdk_version", displaySdkVersion);
    add("request_timeout", requestTimeout);
    add("require_age_verification", requireAgeVerification);
    add("enable_camera_gallery_profile", enableCameraGalleryProfile);
    add("old_policy", allowOldPolicy);
    add("share_udid", shareUdid);
    add("is_dsa", useDsa);
    add("use_urlsession", useUrlSession);
    add("inspection_alert", openInspectionAlert);
    add("firebase_auth_use", firebaseAuthUse);
    add("use_analytics", useAnalytics);
    add("ios_use_facebook_ad_tracking", useFacebookADTracking);
    json["target_server"] = targetServer;
    json["log_level"] = logLevel;
    add("extra_session_info", extraSessionInfo);
    add("external_platform_session_id", externalPlatformSessionId);
    if (externalPlatformCode != PlatformCode::NONE)
        json["external_platform_code"] = externalPlatformCode;
    add("external_access_token", externalAccessToken);
    add("external_nickname", externalNickname);
    add("external_profile_img_url", externalProfileImgUrl);
    json["android_target_market"] = androidMarket;
    json["android_screen_orientation"] = androidScreenOrientation;
    json["android_csboard_orientation"] = androidCsboardOrientation;
    add("use_imei", androidUseImei);
    return json;
}

std::string PropertyBuilder::ToJSON() const
{
    return Build().dump();
}

std::string PropertiesForLog(std::string_view json)
{
    // With exceptions off, malformed text becomes a discarded value, which is no object. It is
    // then masked whole, as its secrets cannot be picked out.
    Json properties = Json::parse(json, nullptr, false);
    if (!properties.is_object())
        return KPUtils::Masked;
    // Without this check, [] would add the keys that were not there.
    for (const char* key : SecretProperties)
        if (properties.contains(key))
            properties[key] = KPUtils::Masked;
    return KPUtils::ArrangeJSON(properties.dump());
}

} // namespace game::KelvoPlus
