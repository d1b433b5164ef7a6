#include "game/scenes/scene_battle.h"

#include "game/battle/battle_manager.h"
#include "game/battle/stage_arena.h"
#include "game/core/constants.h"
#include "game/core/game_manager.h"
#include "game/core/prefs_util.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/flow/load_manager.h"
#include "game/flow/mode_spec.h"
#include "game/flow/scene_move_manager.h"
#include "game/hud/ui_control_manager.h"
#include "game/scenes/play_scene.h"
#include "game/server/network_manager.h"
#include "game/ui/popup_openers.h"

namespace game {

void SceneBattle::Enter(const SceneArgs& args)
{
    isInitLoad = args.from == "title";
    prevMoveScene = args.from.value_or("");
    if (args.stage && !isInitLoad) {
        DataManager::Instance()->account.stage = *args.stage;
        InBackground(NetworkManager::API().SavedStage());
    }
    LoadingProcess();
}

void SceneBattle::LoadingProcess()
{
    GameManager::Instance()->sceneType = SceneType::BattleScene;

    LoadManager& loader = *LoadManager::Instance();
    loader.AddLoadAsset({AssetType::Character, "Player"});
    QueuePlayWindows();
    BattleManager::QueueAssets();
    for (const TableData::MapInfo& map : TableManager::Instance()->mapInfoData.Rows())
        if (map.type == "stage")
            loader.AddLoadAsset({AssetType::Object, map.addressablePath});
    loader.AddLoadAsset({AssetType::Scene, NameOf(SceneType::BattleScene)});

    loader.loadingEndCallBack = [self = Ref(*this)] {
        if (self && SceneMoveManager::Instance()->currentScene.get() == self.Get())
            self->Start(self->LoadComplete());
    };
    loader.AssetLoadStart(true);
}

Routine SceneBattle::LoadComplete()
{
    PrefsUtil::SetInt(PrefsKey::LastEnter, 1);

    if (isInitLoad && !co_await LoadWholePlayer())
        co_return;
    if (const ModeSpec* left = ModeLeftAs(prevMoveScene); left && left->popupOnReturn)
        ShowPopup(*left->popupOnReturn);

    co_await Until(HasPlayerRecords);
    DataManager::Instance()->InitializeAttr();
    UIControlManager::Instance()->Setup();
    BattleManager::Instance()->Owner().Add<StageArena>();
}

void SceneBattle::Terminate()
{
    UIControlManager::Instance()->AllDispose();
    UIManager::Instance()->SimpleReleaseMemory();
}

void SceneBattle::Exit()
{
    Terminate();
    UIManager::Instance()->chatPanel.CloseIfOpen();
}

void SceneBattle::EscapeEvent()
{
    UIManager::Instance()->CommonEscapeEvent();
}

} // namespace game
