#include "game/scenes/scene_town.h"

#include "game/avatar/room_arena.h"
#include "game/battle/battle_manager.h"
#include "game/core/audio_manager.h"
#include "game/flow/load_manager.h"
#include "game/ranking/ranking_rows.h"
#include "game/server/network_manager.h"
#include "game/town/town_network_manager.h"

namespace game {
namespace {

class TownArena : public RoomArena {
    void OnCreated() override
    {
        RoomArena::OnCreated();
        rules.isTown = true;
    }
};

} // namespace

void SceneTown::QueueAssets()
{
    for (const char* map : {TownNetworkManager::TownMap, TownNetworkManager::RaidLobbyMap})
        LoadManager::Instance()->AddLoadAsset({AssetType::Object, map});
}

/// The music doesn't wait for the player's records, which a slow server may keep back for long.
Routine SceneTown::LoadComplete()
{
    if (!Service<RoomVisit>().raidEnterSound)
        AudioManager::Instance()->PlayPlayList("townBGM");
    co_await SceneHome::LoadComplete();
}

void SceneTown::Initialize()
{
    SceneHome::Initialize();
    BattleManager::Instance()->Owner().Add<TownArena>();
    TownNetworkManager::Instance();
    // The player may have earned himself a statue since the last visit.
    if (AreRankingsDue())
        InBackground(NetworkManager::API().LoadRank());
}

void SceneTown::Terminate()
{
    if (TownNetworkManager* network = TownNetworkManager::Existing())
        network->Terminate();
    SceneHome::Terminate();
}

} // namespace game
