#pragma once

#include "game/flow/scene_base.h"

namespace game {

/// The prologue, which follows the title until the player has finished it once.
class SceneStory : public SceneBase {
public:
    void Enter(const SceneArgs&) override { LoadingProcess(); }
    void LoadingProcess() override;
    void Terminate() override;
    void EscapeEvent() override;

private:
    Routine LoadComplete();
};

} // namespace game
