#include "game/startup/boot.h"

#include "game/ui/ui_manager.h"

namespace game {

void Boot(World&)
{
    UIManager::Instance()->ShowLoading();
}

} // namespace game
