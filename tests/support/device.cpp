/*
 * Starts a test device anew and signs its player in. Restart() builds the World that Enter() then
 * works in; only the data folder, the user id and the way to connect carry over.
 */
#include "tests/support/device.h"

#include "game/core/game_manager.h"
#include "game/core/scene_type.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"

using namespace game;

void Device::Restart()
{
    // The old World ends before the new one opens the same data folder.
    world.reset();
    world.emplace(Platform{.dataFolder = folder.path, .shippedPacks = PacksBesideProgram()});
    connect(*world);
    world->Get<Assets>().MountAllShipped();
    UseRealTables();
    UIManager::Instance()->LoadUI(UIType::PopupSystem, true);
    UIManager::Instance()->LoadUI(UIType::PopupToast, true);
    NetworkManager::Instance()->currentServer = world->platform.serviceAddress;
}

bool Device::Enter()
{
    if (!Ask(Api().Login(Auth::Guest, userId)) || !Ask(Api().LoadGoods(true)))
        return false;
    GameManager::Instance()->sceneType = SceneType::BattleScene;
    return bool(Ask(Saves().Flush()));
}
