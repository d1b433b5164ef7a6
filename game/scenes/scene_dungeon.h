#pragma once

#include "game/flow/scene_base.h"

namespace game {

/// The scene state of every dungeon. It loads the scene's template and hands over to the arena that stands in it.
class SceneDungeon : public SceneBase {
public:
    explicit SceneDungeon(SceneType type) : type(type) {}

    void Enter(const SceneArgs&) override { LoadingProcess(); }
    void LoadingProcess() override;
    void Terminate() override;
    void Exit() override;
    void EscapeEvent() override;

private:
    Routine DataLoadWaitRoutine();

    SceneType type;
};

} // namespace game
