#pragma once

#include "game/scenes/play_scene.h"

namespace game {

/// The scene state of every dungeon. It loads the scene's template and hands over to the arena that stands in it.
class SceneDungeon : public ScenePlay {
public:
    explicit SceneDungeon(SceneType type) : type(type) {}

    void LoadingProcess() override;
    void EscapeEvent() override;

private:
    void Initialize() override;

    SceneType type;
};

} // namespace game
