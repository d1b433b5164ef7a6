#pragma once

#include "engine/app/world.h"
#include "game/core/shipped_settings.h"

namespace game {

/// The device remembers them by number.
enum class ServerType { DebugServer, Release_Ko_01_Server };

/// The services that this build belongs to.
struct ServiceSettings {
    static ServiceSettings Shipped() { return ShippedSettings<ServiceSettings>("ServiceSettings.json"); }

    /// A game server without an address is found at the file host's.
    std::string AddressOf(ServerType type) const
    {
        return (type == ServerType::DebugServer ? stagingServer : liveServer)
            .value_or(World::Current().platform.serviceAddress);
    }

    std::optional<std::string> liveServer;
    std::optional<std::string> stagingServer;
    std::string roomAppId;
    std::string chatProjectId;
    FIELDS(liveServer, stagingServer, roomAppId, chatProjectId)
};

} // namespace game
