#pragma once

#include "game/core/scene_type.h"
#include "game/scenes/scene_home.h"

namespace game {

/// The town, where the hero walks among other players, and in which a raid's waiting room stands.
class SceneTown : public SceneHome {
public:
    SceneTown() : SceneHome(SceneType::TownScene) {}

    void Terminate() override;

private:
    void QueueAssets() override;
    Routine LoadComplete() override;
    void Initialize() override;
};

} // namespace game
