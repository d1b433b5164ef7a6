#pragma once

#include "game/flow/scene_base.h"

namespace game {

/// The stage, where the hero hunts without pause, and from which the menus and the dungeons are reached.
class SceneBattle : public SceneBase {
public:
    void Enter(const SceneArgs& args) override;
    void LoadingProcess() override;
    void Terminate() override;
    void Exit() override;
    void EscapeEvent() override;

private:
    Routine LoadComplete();

    bool isInitLoad = false;   ///< It is the first scene after the title, so the player has yet to be loaded.
    std::string prevMoveScene; ///< Where the player comes from.
};

} // namespace game
