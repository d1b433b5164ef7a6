#pragma once

#include "game/core/scene_type.h"
#include "game/scenes/scene_home.h"

namespace game {

/// The stage, where the hero hunts without pause.
class SceneBattle : public SceneHome {
public:
    SceneBattle() : SceneHome(SceneType::BattleScene) {}

    void Enter(const SceneArgs& args) override;

private:
    void QueueAssets() override;
    void Initialize() override;
};

} // namespace game
