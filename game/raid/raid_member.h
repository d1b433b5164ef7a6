#pragma once

#include "engine/scene/object.h"
#include "game/game.h"

namespace game {

/// The steps that the members report to each other. The numbers travel, and waits compare them.
enum class OnlineRaidPlayerState {
    None = 0,
    Ready = 1,
    SceneChangeReady = 2,
    SceneChangeFinish = 3,
    PlayerSpawnFinish = 4,
    LoadingClear = 5,
    Playing = 100, ///< The wave is over.
    Wave_MapLoad = 101,
    Wave_PlayerSpawn = 102,
    GameFinish = 200,
};

/// On every avatar: how far its member has come in the raid.
class RaidMember : public Component {
public:
    /// That of the player's own avatar, if there is one.
    static RaidMember* Local();

    /// The waiting room's start button. If the raid can't start, a toast says why.
    void SetIsReady();
    bool IsReady() const { return isReady; }

private:
    bool isReady = false;
};

} // namespace game
