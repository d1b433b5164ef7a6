#pragma once

#include "game/account/stand_ins/push_service.h"
#include "game/core/singletons.h"

namespace game {

/// Part of every boot: analytics, push messages and the games service then run until the game ends.
void StartDeviceServices();

/// Stores the device's push token for the sign-in, and turns a message that comes during play into a notification.
class PushManager : public Singletons<PushManager> {
public:
    std::string token; ///< The last that came, also if it was empty.

private:
    void OnStarted() override { Start(SetUp()); }
    Routine SetUp();
    void OnTokenReceived(const std::string& newToken);
    void OnMessageReceived(const PushMessage& message);
};

/// Learns who is signed in to the phone's games service.
class GoogleServiceManager : public Singletons<GoogleServiceManager> {
public:
    std::string googleId; ///< Empty until then.

private:
    void OnActivated() override;
    void OnStarted() override;
    void OnDeactivated() override;
};

} // namespace game
