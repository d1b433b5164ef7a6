/*
 * Runs the prologue from its loading to the start of its arena. `LoadingProcess` queues the
 * canvas, windows and map. `LoadComplete` loads the player, then either sends an advanced one to
 * town or starts the checker that calls `Initialize`, which hands the canvas to the arena.
 */
#include "game/scenes/scene_story.h"

#include "game/battle/battle_manager.h"
#include "game/core/audio_manager.h"
#include "game/core/game_manager.h"
#include "game/core/scene_type.h"
#include "game/data/data_manager.h"
#include "game/flow/load_manager.h"
#include "game/hud/scene_moves.h"
#include "game/server/network_manager.h"
#include "game/story/story_arena.h"
#include "game/story/story_canvas.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"

namespace game {

void SceneStory::LoadingProcess()
{
    GameManager::Instance()->sceneType = SceneType::StoryScene;

    LoadManager& loader = *LoadManager::Instance();
    loader.AddLoadAsset({AssetType::UI, NameOf(UIType::CanvasStory)});
    QueuePlayWindows();
    loader.AddLoadAsset({AssetType::Character, "Player"});
    BattleManager::QueueAssets();
    loader.AddLoadAsset({AssetType::Object, "MapFirstDungeon"});
    StartLoading(SceneType::StoryScene);
}

Routine SceneStory::LoadComplete()
{
    if (!co_await LoadWholePlayer(false))
        co_return;
    // `maxStage` is read next, so this waits until the user data is marked as initialised.
    co_await Until([] { return GameManager::Instance()->isInitUserData; });

    // The title cannot know how far a player has come. One who has cleared a stage needs no training.
    if (DataManager::Instance()->account.maxStage > 1) {
        // Nobody awaits this save, so the move to town doesn't hang on its answer. A `maxStage` of
        // 1 still plays the prologue; 2 skips it.
        InBackground(NetworkManager::API().SaveStartGame());
        co_return MoveTown(true);
    }
    StartDBParseChecker();
}

void SceneStory::Initialize()
{
    ScenePlay::Initialize();
    UICanvasStory* canvas = UIManager::Instance()->OpenUI<UICanvasStory>(UIType::CanvasStory);
    StoryArena* arena = dynamic_cast<StoryArena*>(Arena::Current());
    // The cast gives null for a missing arena and for one of another kind, so both end here.
    if (!canvas || !arena)
        throw DataError("the prologue lacks its canvas or its arena");
    arena->Begin(*canvas);
}

void SceneStory::Terminate()
{
    UIManager::Instance()->CloseUI(UIType::CanvasStory);
    AudioManager::Instance()->StopAll();
    ScenePlay::Terminate();
}

/// The back key never leaves the prologue.
void SceneStory::EscapeEvent()
{
    UIManager::Instance()->BackOutOfPopup();
}

} // namespace game
