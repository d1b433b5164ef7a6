#pragma once

#include "engine/routine/task.h"
#include "engine/routine/waits.h"
#include "game/account/bridge/settings.h"

namespace game {

/// Stands in for the SDK of a social network, which learns there which advert has brought a player.
struct SocialNetwork {
    /// Fails without an app id.
    Task<> Initialize()
    {
        co_await NextFrame();
        isInitialized = !KelvoPlus::KelvoPlusSettings::Instance().facebook.appId.empty();
    }

    bool isInitialized = false;
};

} // namespace game
