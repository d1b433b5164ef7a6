#pragma once

#include "engine/app/platform.h"
#include "engine/routine/task.h"
#include "game/game.h"

namespace game {

/// What the file host tells this version of the client before it talks to anyone else: `Service<AppConfig>()`.
struct AppConfig {
    bool rodiLive = false;  ///< The live services are used, not the staging ones; the account platform follows.
    std::string serverApi;  ///< The game server's base address, without a slash at its end.
    std::string serverRoom; ///< This game's id at the room service.
    std::string serverChat; ///< This game's id at the chat service.
    UtcTime eventStartDateTime = UtcTime::min();
    UtcTime eventEndDateTime = UtcTime::max();
    bool inspectSVC = false; ///< Maintenance.
    std::string noticeSVC;   ///< The key of a text to show at the title, if any.
    std::string localized;   ///< The version of the translations that the host offers.
};

/// Fetches and applies the configuration, and then newer translations if it tells of any.
/// False if the configuration cannot be had or used. Translations that cannot are passed over.
Task<bool> SVC_CheckAppConfig();

/// The build number, for the title's version line.
std::string GetBundleVersionCode();

bool IsInternetConnected();

} // namespace game
