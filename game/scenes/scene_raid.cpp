#include "game/scenes/scene_raid.h"

#include "game/avatar/room_arena.h"
#include "game/battle/battle_manager.h"
#include "game/core/audio_manager.h"
#include "game/core/game_manager.h"
#include "game/core/scene_type.h"
#include "game/flow/load_manager.h"
#include "game/hud/boss_bar.h"
#include "game/hud/ui_control_manager.h"
#include "game/raid/multi_manager.h"
#include "game/raid/raid_battle_manager.h"
#include "game/raid/raid_panel.h"
#include "game/raid/raid_result.h"
#include "game/ui/ui_manager.h"

namespace game {
namespace {

constexpr const char* Map = "MapOnlineRaid";
constexpr const char* Music = "연합다리맵";

} // namespace

void SceneOnlineRaid::LoadingProcess()
{
    GameManager::Instance()->sceneType = SceneType::OnlineRaidScene;

    LoadManager& loader = *LoadManager::Instance();
    BattleManager::QueueAssets();
    for (const char* name :
         {Map, "VFXTargetMoveWarning", "VFXFloorWarning", "VFXPunishmentOfHeavenAtk", "VFXEarthquakeAtk"})
        loader.AddLoadAsset({AssetType::Object, name});
    StartLoading(SceneType::OnlineRaidScene);
}

void SceneOnlineRaid::Initialize()
{
    ScenePlay::Initialize();
    Hud<BossBar>().Open({});
    Hud<RaidPanel>().ShowOnlineRaidStagePanel();
    AudioManager::Instance()->PlayBGM(Music);

    BattleManager& battle = *BattleManager::Instance();
    battle.Owner().Add<RoomArena>();
    if (MapBinding* map = battle.MapSpawn(Map); map && OnlineRaidBattleManager::Instance())
        OnlineRaidBattleManager::Instance()->SetMapInfo(*map);
    Start(LeaveWithTheRaid());
}

/// This scene has no exit of its own, so nobody may be left in it without a raid. A lost connection, which has more to
/// tell, gets its turn first.
Routine SceneOnlineRaid::LeaveWithTheRaid()
{
    co_await Until([] { return !OnlineRaidBattleManager::Instance() && !IsOnlineRaidClearShown(); });
    co_await NextFrame();
    MultiManager::Instance()->LeaveForStage();
}

/// The back key closes message boxes alone, so nobody leaves before he has seen what he has won.
void SceneOnlineRaid::EscapeEvent()
{
    UIManager::Instance()->BackOutOfBox();
}

} // namespace game
