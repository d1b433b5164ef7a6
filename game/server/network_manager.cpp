#include "game/server/network_manager.h"

#include "game/server/day_rollover.h"
#include "game/server/synchronous_manager.h"
#include "game/ui/ui_manager.h"

namespace game {

void NetworkManager::OnCreated()
{
    UIManager::Instance()->onCloseIndicator.Listen(*this, [this] { isRequestOut = false; });
    myRankArrived.Listen(*this, NoteRanksLoaded);
    // Whoever talks to the server has their progress saved.
    SynchronousManager::Instance();
}

} // namespace game
