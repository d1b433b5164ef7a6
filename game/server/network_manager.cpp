/*
 * Listens for events once the manager is created, and keeps the chosen server in the plain
 * settings: SetServer writes the type as a number, and GetServerType reads it back for a SetServer
 * without an argument.
 */
#include "game/server/network_manager.h"

#include "engine/store/settings.h"
#include "game/server/day_rollover.h"
#include "game/server/service_settings.h"
#include "game/server/synchronous_manager.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

constexpr std::string_view ServerTypeKey = "ServerType";

}

void NetworkManager::OnCreated()
{
    UIManager::Instance()->onCloseIndicator.Listen(*this, [this] { isRequestOut = false; });
    myRankArrived.Listen(*this, NoteRanksLoaded);
    // Whoever talks to the server has their progress saved.
    SynchronousManager::Instance();
}

void NetworkManager::SetServer(ServerType type)
{
    // Any other type leaves the address as it was, yet is still noted below.
    if (type == ServerType::DebugServer || type == ServerType::Release_Ko_01_Server)
        currentServer = ServiceSettings::Shipped().AddressOf(type);
    PlainSettings().Set(ServerTypeKey, static_cast<int64_t>(type));
}

ServerType NetworkManager::GetServerType()
{
    return static_cast<ServerType>(PlainSettings().Get<int>(ServerTypeKey).value_or(0));
}

} // namespace game
