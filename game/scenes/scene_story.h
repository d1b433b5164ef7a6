#pragma once

#include "game/scenes/play_scene.h"

namespace game {

/// The prologue, which follows the title until the player has finished it once.
class SceneStory : public ScenePlay {
public:
    void LoadingProcess() override;
    void Terminate() override;
    void EscapeEvent() override;

private:
    Routine LoadComplete() override;
    void Initialize() override;
};

} // namespace game
