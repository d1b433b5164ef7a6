#pragma once

#include "game/scenes/play_scene.h"

namespace game {

/// The co-operative raid's field. The room's `OnlineRaidBattleManager` brings the members here, avatars and all, and
/// goes on when this has handed it the map.
class SceneOnlineRaid : public ScenePlay {
public:
    void LoadingProcess() override;
    void EscapeEvent() override;

private:
    void Initialize() override;
    Routine LeaveWithTheRaid();
};

} // namespace game
