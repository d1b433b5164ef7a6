#pragma once

#include "game/flow/scene_base.h"

namespace game {

/// The co-operative raid's field. The room's `OnlineRaidBattleManager` brings the members here, avatars and all, and
/// goes on when this has handed it the map.
class SceneOnlineRaid : public SceneBase {
public:
    void Enter(const SceneArgs&) override { LoadingProcess(); }
    void LoadingProcess() override;
    void Terminate() override;
    void Exit() override;
    void EscapeEvent() override;

private:
    Routine DataLoadWaitRoutine();
};

} // namespace game
