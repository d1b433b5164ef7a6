#pragma once

#include "game/scenes/play_scene.h"

namespace game {

/// What the stage and the town have in common: the title leads to the one that was played last, and the menus and the
/// dungeons are reached from both.
class SceneHome : public ScenePlay {
public:
    void Enter(const SceneArgs& args) override;
    void LoadingProcess() override;
    void EscapeEvent() override;

protected:
    explicit SceneHome(SceneType type) : type(type) {}

    /// Beside the windows and what every fight needs.
    virtual void QueueAssets() = 0;
    Routine LoadComplete() override;

private:
    SceneType type;
    std::string prevMoveScene; ///< Where the player comes from. After "title" he has yet to be loaded.
};

} // namespace game
