#include "game/server/network_manager.h"

#include "game/server/synchronous_manager.h"
#include "game/ui/ui_manager.h"

namespace game {

void NetworkManager::OnCreated()
{
    UIManager::Instance()->onCloseIndicator.Listen(*this, [this] { isRequestOut = false; });
    // Whoever talks to the server has their progress saved.
    SynchronousManager::Instance();
}

} // namespace game
