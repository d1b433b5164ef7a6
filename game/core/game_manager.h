#pragma once

#include "game/core/scene_type.h"
#include "game/core/singletons.h"

namespace engine {
class Collider;
}

namespace game {

class Character;
class NetworkPlayer;
class Pet;
class Player;

/// The numbers are stored in the settings.
enum class GraphicType { Low = -1, Normal, High };

/// What the play scenes share and none of them owns.
class GameManager : public Singletons<GameManager> {
public:
    bool IsBattleScene() const { return sceneType == SceneType::BattleScene; }
    bool IsTownScene() const { return sceneType == SceneType::TownScene; }
    bool IsMultiBattleSceneMode() const { return sceneType == SceneType::OnlineRaidScene; }
    bool IsMultiMode() const { return IsTownScene() || IsMultiBattleSceneMode(); }
    /// The story counts as a dungeon.
    bool IsDungeonPlay() const { return sceneType != SceneType::TitleScene && !IsBattleScene() && !IsMultiMode(); }

    void SetGraphicType(GraphicType type);
    void ApplyStoredGraphicType();

    /// By the room numbers of their owners.
    void NetworkPlayersSort();

    void AddRoomObj(Character& character);
    void RemoveRoomObj(Character& character);
    void AllRemoveRoomObj() { roomObjList.clear(); }
    /// In the order they came, without those that were destroyed.
    std::vector<Character*> GetAllRoomObj() const;
    int GetRoomObjCount() const { return static_cast<int>(GetAllRoomObj().size()); }
    Character* GetRoomObj(int viewId) const;
    std::vector<Character*> GetRoomObj(std::span<const int> viewIds) const;

    /// Set by a scene when it starts to load, a little after `SceneMoveManager::currentSceneType`.
    SceneType sceneType = SceneType::TitleScene;
    GraphicType currGraphicType = GraphicType::Normal;

    Ref<Player> player;
    Ref<Pet> pet;
    Ref<NetworkPlayer> networkPlayer;           ///< The player's own avatar in a room.
    std::vector<Ref<Character>> networkPlayers; ///< Everyone's.
    Ref<Collider> townRespawn;

    int playYoil = 0;            ///< The weekday whose temple is being played.
    int mutationSelectLevel = 0; ///< The mutation boss's map, 1 or 2.
    bool isActiveAtkSpeedUp = false;
    bool isAtkBuff = false;

    bool isDontTransfer = false; ///< A claim, purchase, draw or craft is under way; further presses are ignored.
    bool isPostTransfer = false; ///< The same for the mailbox.
    bool isUILoadComplete = false;
    bool isInitUserData = false; ///< The player's records have arrived.

private:
    void OnStarted() override { ApplyStoredGraphicType(); }

    std::vector<Ref<Character>> roomObjList;
};

} // namespace game
