#pragma once

#include "engine/record/json.h"
#include "game/game.h"

/// The client's half of the conversation with the publisher's account platform.
namespace game::KelvoPlus {

/// Of the bridge. The platform's library has its own.
namespace KPVersion {
constexpr std::string_view VERSION = "1.8";
constexpr std::string_view RELEASE_DATE = "161220";
} // namespace KPVersion

// The platform knows the values of all these by number.
constexpr int RODI_QA = 3;
constexpr int RODI_LIVE = 4;
NAMED_ENUM(LogLevel, DEBUG, ERROR)
NAMED_ENUM(Market, GOOGLEPLAY, TSTORE_deprecate, OLLEHMARKET_deprecate, OZSTORE_deprecate, NSTORE_deprecate, ONESTORE)
NAMED_ENUM(ScreenOrientation, LANDSCAPE, PORTRAIT, SENSOR_LANDSCAPE)
enum class PlatformCode { NONE = -1, KAKAO, T_GAME_CENTER, DAUM, NAVER, BAND };

/// The game's credentials and options on the platform.
struct KelvoPlusSettings {
    /// As shipped in "KelvoPlusSettings.json", or else the defaults. Changes last for this run.
    static KelvoPlusSettings& Instance();

    /// Logs the first credential that is missing.
    bool IsValid() const;
    /// Of the account service on `targetServer`; empty if that is neither of the two.
    std::string GetBaseUrl() const;

    struct Credentials {
        int appId = 0;
        std::string appKey, appSecret;
        FIELDS(appId, appKey, appSecret)
    } kelvoPlus;
    struct GoogleGame {
        bool support = false;
        std::string appId;
        FIELDS(support, appId)
    } googleGame;
    struct Push {
        std::string gcmSenderId;
        FIELDS(gcmSenderId)
    } push;
    struct FirebaseAuth {
        bool firebaseAuthUse = false; ///< Without it nobody can sign in through a provider, or leave.
        FIELDS(firebaseAuthUse)
    } fbauth;
    struct Facebook {
        std::string appId, clientToken;
        FIELDS(appId, clientToken)
    } facebook;
    struct FCMPush {
        std::string firebaseAppId, firebaseSenderId;
        FIELDS(firebaseAppId, firebaseSenderId)
    } fcmpush;
    struct Android {
        Market market = Market::GOOGLEPLAY;
        ScreenOrientation screenOrientation{}, csboardOrientation{};
        FIELDS(market, screenOrientation, csboardOrientation)
    } android;
    struct Ios {
        enum SupportedScreenOrientation {
            PORTRAIT = 1,
            PORTRAITUPSIDEDOWN = 2,
            LANDSCAPELEFT = 4,
            LANDSCAPERIGHT = 8,
            ALL = 15
        };

        int screenOrientation = ALL, csboardOrientation = ALL; ///< Each a sum of these.
        bool analytics = true;
        std::string description = "input IDFA Get Description";
        FIELDS(screenOrientation, csboardOrientation, analytics, description)
    } ios;
    struct WSA {
        std::string appVersion;
        FIELDS(appVersion)
    } wsa;
    struct Windows {
        int browserHeight = 640, browserWidth = 480;
        FIELDS(browserHeight, browserWidth)
    } windows;

    int targetServer = 0;
    LogLevel logLevel = LogLevel::DEBUG;
    std::string qaBaseUrl, liveBaseUrl;
    FIELDS(kelvoPlus, googleGame, push, fbauth, facebook, fcmpush, android, ios, wsa, windows, targetServer, logLevel,
           qaBaseUrl, liveBaseUrl)
};

/// What the platform is told when it starts. Switches that are not set and empty texts are left out.
struct PropertyBuilder {
    /// With the game's credentials, and as its settings say.
    static PropertyBuilder Of(const KelvoPlusSettings& settings);

    Json Build() const;
    std::string ToJSON() const;

    int appId = 0;
    std::optional<std::string> appKey, appSecret;
    std::optional<bool> displaySdkVersion, requestTimeout, requireAgeVerification, enableCameraGalleryProfile,
        allowOldPolicy, shareUdid, useAnalytics, useFacebookADTracking;
    int targetServer = 0;
    LogLevel logLevel = LogLevel::DEBUG;
    std::optional<bool> useDsa, useUrlSession, openInspectionAlert, firebaseAuthUse;
    std::string extraSessionInfo, externalPlatformSessionId;
    PlatformCode externalPlatformCode = PlatformCode::KAKAO;
    std::string externalAccessToken, externalNickname, externalProfileImgUrl;
    Market androidMarket = Market::GOOGLEPLAY;
    ScreenOrientation androidScreenOrientation{}, androidCsboardOrientation{};
    std::optional<bool> androidUseImei;
    // The platform isn't told these on Android.
    int iosScreenOrientation = 0, iosCsboardOrientation = 0;
    std::string wsaAppVersion;
};

/// The properties' JSON as it may be logged: laid out, and without their secrets.
std::string PropertiesForLog(std::string_view json);

} // namespace game::KelvoPlus
