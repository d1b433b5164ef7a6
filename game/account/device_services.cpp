/*
 * Connects the game to the phone's push and games services. StartDeviceServices() brings up the
 * singletons, which then work through the events they listen to. A push token goes into the
 * preferences, a push message becomes a local notification, and a sign-in to the games service
 * leaves its player id in googleId.
 */
#include "game/account/device_services.h"

#include "game/account/analytics.h"
#include "game/account/publisher_settings.h"
#include "game/account/stand_ins/games_service.h"
#include "game/core/option_keys.h"
#include "game/core/prefs_util.h"
#include "game/core/stored_login.h"

namespace game {
namespace {

constexpr std::chrono::minutes NotificationDelay(1);
constexpr std::string_view NotificationChannel = "channel_id";

} // namespace

void StartDeviceServices()
{
    Analytics::Instance();
    PushManager::Instance();
    GoogleServiceManager::Instance();
}

Routine PushManager::SetUp()
{
    PushService& push = Service<PushService>();
    if (!co_await push.CheckDependencies())
        co_return;
    // Reached only if the dependencies are there; otherwise no token or message is taken. Both
    // listeners are in place before the topic is subscribed to.
    push.onToken.Listen(*this, [this](const std::string& newToken) { OnTokenReceived(newToken); });
    push.onMessage.Listen(*this, [this](const PushMessage& message) { OnMessageReceived(message); });
    push.Subscribe(PublisherSettings::Shipped().pushTopic);
}

void PushManager::OnTokenReceived(const std::string& newToken)
{
    token = newToken;
    // An empty token doesn't overwrite the stored one, which may come from an earlier run.
    if (!token.empty())
        PrefsUtil::SetString(StoredLogin::FcmToken, token);
    LogInfo("The push service has sent a token");
}

void PushManager::OnMessageReceived(const PushMessage& message)
{
    // A message without a notification is dropped, as is one that comes while the option isn't 1.
    // One received at 12:00 is scheduled for 12:01.
    if (message.notification && PrefsUtil::Get(PrefsKey::PushNotices) == 1)
        Service<LocalNotifications>().Schedule(*message.notification, GameUtil::LocalNow() + NotificationDelay,
                                               NotificationChannel);
}

void GoogleServiceManager::OnActivated()
{
    // Only listens; Initialize() is left to OnStarted(), so that its result finds the listeners in
    // place.
    GamesService& games = Service<GamesService>();
    games.onLoginSucceeded.Listen(*this, [this, &games] {
        googleId = games.localPlayerId;
        LogInfo("The games service has signed in {}", googleId);
    });
    games.onLoginFailed.Listen(*this, [] { LogInfo("The games service has signed nobody in"); });
}

void GoogleServiceManager::OnStarted()
{
    Service<GamesService>().Initialize();
}

void GoogleServiceManager::OnDeactivated()
{
    Service<GamesService>().onLoginSucceeded.Forget(*this);
    Service<GamesService>().onLoginFailed.Forget(*this);
}

} // namespace game
