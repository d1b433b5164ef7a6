#pragma once

#include "game/core/singletons.h"

namespace game {

class Pet;
class Player;
enum class SceneType;

/// The numbers are stored in the settings.
enum class GraphicType { Low = -1, Normal, High };

/// What the play scenes share and none of them owns.
class GameManager : public Singletons<GameManager> {
public:
    GameManager();

    bool IsTitleScene() const;
    bool IsStoryScene() const;
    bool IsBattleScene() const;
    bool IsTownScene() const;
    bool IsMultiBattleSceneMode() const;
    bool IsMultiMode() const { return IsTownScene() || IsMultiBattleSceneMode(); }
    /// The story counts as a dungeon.
    bool IsDungeonPlay() const { return !IsTitleScene() && !IsBattleScene() && !IsMultiMode(); }

    void SetGraphicType(GraphicType type);
    void ApplyStoredGraphicType();

    /// Set by a scene when it starts to load, a little after `SceneMoveManager::currentSceneType`.
    SceneType sceneType;
    GraphicType currGraphicType = GraphicType::Normal;

    Ref<Player> player;
    Ref<Pet> pet;

    // How far the player has come on the way in.
    bool isUILoadComplete = false;
    bool isInitUserData = false;     ///< The player's records have arrived.
    bool isDoneShowingPopup = false; ///< The popups that follow the arrival are over.

private:
    void OnStarted() override { ApplyStoredGraphicType(); }
};

} // namespace game
