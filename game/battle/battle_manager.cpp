#include "game/battle/battle_manager.h"

#include "engine/draw/camera.h"
#include "game/battle/map_binding.h"
#include "game/battle/player.h"
#include "game/core/asset_manager.h"
#include "game/core/audio_manager.h"
#include "game/core/game_manager.h"
#include "game/core/pooly_manager.h"
#include "game/data/data_manager.h"
#include "game/data/tables/table_manager.h"
#include "game/flow/load_manager.h"

namespace game {
namespace {

constexpr double LoadingCloseDelay = 1;

/// The one copy of a template that its pool keeps for the scene.
Loan SpawnAtOrigin(PoolType type, const std::string& templateName)
{
    PoolyManager& pools = *PoolyManager::Instance();
    pools.DespawnAll(type);
    pools.Spawn(type, PoolInfo{AssetManager::Instance()->LoadEntity(templateName)});
    return pools.Spawn(type, templateName, Vec2{});
}

/// A stage that the table lacks, as after an update that took some away, is played as the nearest that it has.
const TableData::StageInfo* StageOfAccount()
{
    const TableData::StageInfoData& stages = TableManager::Instance()->stageInfoData;
    const int64_t stage = DataManager::Instance()->account.stage;
    return stages.GetStageInfo(std::min(std::max<int64_t>(stage, 1), stages.GetStageMaxNo()));
}

} // namespace

Routine BattleManager::InitializeSpawn()
{
    co_await Until([] { return GameManager::Instance()->isInitUserData; });
    goingStageInfo = StageOfAccount();
    if (!goingStageInfo)
        throw DataError("there are no stages");

    SpawnPlayer();
    MapSpawn();
    StageBGMPlay();
    LoadManager::Instance()->CloseSimpleLoadingPanel(LoadingCloseDelay);
}

void BattleManager::SpawnPlayer()
{
    if (const Loan hero = SpawnAtOrigin(PoolType::Player, "Player")) {
        GameManager::Instance()->player = hero->Get<Player>();
        Owner().Get<Camera>()->follow = *hero;
    }
}

void BattleManager::MapSpawn()
{
    const TableData::MapInfo* map = TableManager::Instance()->mapInfoData.GetMapInfo(goingStageInfo->mapCode);
    if (!map)
        return LogError("stage {} has no map", goingStageInfo->stageNo);
    if ((enableMap = SpawnAtOrigin(PoolType::Map, map->addressablePath))) {
        enableMap->Get<MapBinding>()->Dress(map->code);
        MapSetup();
    }
}

void BattleManager::MapSetup()
{
    const MapBinding& binding = *enableMap->Get<MapBinding>();
    Owner().Get<Camera>()->bounds = binding.bounding->Bounds();
    if (const Ref<Player> hero = GameManager::Instance()->player; hero && binding.arrivalPos)
        hero->Owner().SetWorldPosition(binding.arrivalPos->WorldPosition());
}

void BattleManager::StageBGMPlay() const
{
    const std::string track = std::to_string(goingStageInfo->mapCode);
    if (AudioManager::Instance()->GetCurrentMusic() != track)
        AudioManager::Instance()->PlayBGM(track);
}

} // namespace game
