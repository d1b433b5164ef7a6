/*
 * Runs any dungeon from what `DungeonOf(type)` holds: its map, its optional tutorial step and its
 * result window. `LoadingProcess` queues the assets, and `Initialize` later starts the arena found
 * in the loaded scene.
 */
#include "game/scenes/scene_dungeon.h"

#include "game/battle/battle_manager.h"
#include "game/core/game_manager.h"
#include "game/core/scene_type.h"
#include "game/data/quest_manager.h"
#include "game/dungeons/dungeon_arena.h"
#include "game/flow/load_manager.h"
#include "game/hud/scene_moves.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"

namespace game {

void SceneDungeon::LoadingProcess()
{
    GameManager::Instance()->sceneType = type;

    LoadManager& loader = *LoadManager::Instance();
    loader.AddLoadAsset({AssetType::Character, "Player"});
    BattleManager::QueueAssets();
    loader.AddLoadAsset({AssetType::Object, std::string(DungeonOf(type).map)});
    StartLoading(type);
}

void SceneDungeon::Initialize()
{
    DungeonArena* arena = DungeonArena::Current();
    if (!arena) {
        LogError("{} has no arena", NameOf(type));
        // Leaves before the base's set-up, so a dungeon that cannot begin earns no tutorial point
        // either.
        return GoPrevMoveScene(true);
    }

    ScenePlay::Initialize();
    if (const std::optional<TutorialType> step = DungeonOf(type).tutorial)
        QuestManager::AddTutorialProgressPoint(*step, 1);
    arena->Begin();
}

/// A result has to be answered, or the player would stand in a run that is over.
void SceneDungeon::EscapeEvent()
{
    UIManager& windows = *UIManager::Instance();
    // The order counts: a message box goes first, even over the result. An open result then
    // swallows the key, and the side menu gets it only if no popup took it.
    if (windows.BackOutOfBox() || windows.GetStackUIName() == NameOf(DungeonOf(type).result))
        return;
    if (!windows.BackOutOfPopup())
        windows.sideMenu.CloseIfOpen();
}

} // namespace game
