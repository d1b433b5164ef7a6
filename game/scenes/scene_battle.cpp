/*
 * Fills in the stage's part of the steps that `SceneHome` runs: a chosen stage is stored before
 * loading starts, each map of type "stage" is queued, and the arena is added once the shared
 * set-up is done.
 */
#include "game/scenes/scene_battle.h"

#include "game/battle/battle_manager.h"
#include "game/battle/stage_arena.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/flow/load_manager.h"
#include "game/server/network_manager.h"

namespace game {

void SceneBattle::Enter(const SceneArgs& args)
{
    // An empty `from` also differs from "title", so a stage that is given without an origin is
    // stored too.
    if (args.stage && args.from != "title") {
        DataManager::Instance()->account.stage = *args.stage;
        InBackground(NetworkManager::API().SavedStage());
    }
    SceneHome::Enter(args);
}

void SceneBattle::QueueAssets()
{
    LoadManager& loader = *LoadManager::Instance();
    loader.AddLoadAsset({AssetType::Character, "Player"});
    for (const TableData::MapInfo& map : TableManager::Instance()->mapInfoData.Rows())
        if (map.type == "stage")
            loader.AddLoadAsset({AssetType::Object, map.addressablePath});
}

void SceneBattle::Initialize()
{
    SceneHome::Initialize();
    BattleManager::Instance()->Owner().Add<StageArena>();
}

} // namespace game
