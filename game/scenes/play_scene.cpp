/*
 * The steps of a playing scene from loading to exit, and the loading of the player's data.
 * `StartLoading` queues the scene and hands the loader a callback that starts `LoadComplete`;
 * `LoadingChecker` holds `Initialize` back until the saved goods are there. `Exit` undoes the
 * setup through `Terminate` and then closes the chat.
 */
#include "game/scenes/play_scene.h"

#include "game/core/scene_type.h"
#include "game/data/data_manager.h"
#include "game/flow/load_manager.h"
#include "game/flow/scene_move_manager.h"
#include "game/hud/ui_control_manager.h"
#include "game/server/network_manager.h"
#include "game/server/pending_saves.h"
#include "game/ui/popup_openers.h"
#include "game/ui/ui_type.h"

namespace game {
namespace {

constexpr double RetryPauseSeconds = 2;

void QueueWindow(UIType type)
{
    if (!UIManager::Instance()->IsLoaded(type))
        LoadManager::Instance()->AddLoadAsset({.type = AssetType::UI, .name = NameOf(type), .dontRemove = true});
}

} // namespace

void ScenePlay::StartLoading(SceneType type)
{
    LoadManager& loader = *LoadManager::Instance();
    loader.AddLoadAsset({AssetType::Scene, NameOf(type)});
    loader.loadingEndCallBack = [self = Ref(*this)] {
        // By the time loading ends the scene may be gone or another may be current; then nothing
        // is started.
        if (self && SceneMoveManager::Instance()->currentScene.get() == self.Get())
            self->Start(self->LoadComplete());
    };
    // Comes last, so that the scene is queued and the callback set however soon loading ends.
    loader.AssetLoadStart(true);
}

Routine ScenePlay::LoadComplete()
{
    StartDBParseChecker();
    co_return;
}

Routine ScenePlay::LoadingChecker()
{
    co_await Until([] { return PendingSaves::Instance()->savedGoods.has_value(); });
    Initialize();
}

void ScenePlay::Initialize()
{
    DataManager::Instance()->InitializeAttr();
    UIControlManager::Instance()->Setup();
}

void ScenePlay::Terminate()
{
    UIControlManager::Instance()->AllDispose();
    UIManager::Instance()->SimpleReleaseMemory();
}

void ScenePlay::Exit()
{
    Terminate();
    UIManager::Instance()->chatPanel.CloseIfOpen();
}

void QueuePlayWindows()
{
    for (const UIType popup : BuiltPopups())
        QueueWindow(popup);
    QueueWindow(UIType::CanvasMainUI);
}

// Tries until the goods are loaded or an error ends the game, so false means only the latter.
Task<bool> LoadWholePlayer(bool greetsPlayer)
{
    while (true) {
        const Reply<> loaded = co_await NetworkManager::API().LoadGoods(greetsPlayer);
        if (loaded || loaded.Error().EndsGame())
            co_return static_cast<bool>(loaded);

        co_await Seconds(RetryPauseSeconds);
        // After the pause, the next try also waits for as long as the system popup stays open.
        co_await Until([] { return !UIManager::Instance()->IsOpenUI(UIType::PopupSystem); });
    }
}

} // namespace game
