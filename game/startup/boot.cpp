#include "game/startup/boot.h"

#include "game/startup/localized_manager.h"
#include "game/ui/ui_manager.h"

namespace game {

void Boot(World&)
{
    LocalizedManager::Instance();
    UIManager::Instance()->ShowLoading();
}

} // namespace game
