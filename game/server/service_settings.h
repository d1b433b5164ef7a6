#pragma once

#include "engine/app/world.h"
#include "game/core/shipped_settings.h"

namespace game {

/// The device remembers them by number.
NAMED_ENUM(ServerType, DebugServer, Release_Ko_01_Server)

/// The services that this build belongs to.
struct ServiceSettings {
    static constexpr const char* File = "ServiceSettings.json"; ///< In the pack "builtin".
    static ServiceSettings Shipped() { return ShippedSettings<ServiceSettings>(File); }

    /// A game server without an address is found at the file host's.
    std::string AddressOf(ServerType type) const
    {
        return (type == ServerType::DebugServer ? stagingServer : liveServer)
            .value_or(World::Current().platform.serviceAddress);
    }

    std::optional<std::string> liveServer;
    std::optional<std::string> stagingServer;
    // What the game is called at the services of rooms and chat.
    std::string roomAppId;
    std::string chatProjectId;
    FIELDS(liveServer, stagingServer, roomAppId, chatProjectId)
};

} // namespace game
