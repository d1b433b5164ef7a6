#pragma once

#include "engine/scene/view.h"
#include "game/flow/scene_base.h"
#include "game/startup/canvas_title.h"

namespace game {

/// Takes the player from the intro to the first play scene: configuration, version, policies, login, packs, nickname.
class SceneTitle : public SceneBase {
public:
    void Enter(const SceneArgs& args) override;
    void LoadingProcess() override;
    void Initialize();
    void Terminate() override;
    void EscapeEvent() override;

private:
    Routine Run();

    View<UICanvasTitle> canvas;
};

} // namespace game
