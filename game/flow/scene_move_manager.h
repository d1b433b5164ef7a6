#pragma once

#include "game/core/singletons.h"
#include "game/flow/scene_base.h"

namespace game {

struct MoveOptions {
    bool isPush = false;   ///< The scene that is left goes on the back stack.
    bool isLoading = true; ///< The loading screen covers the move.
};

/// Moves from one scene state to the next, and gives the current one every frame and the back key.
class SceneMoveManager : public Singletons<SceneMoveManager> {
public:
    /// Does nothing if that scene is the current one. The new scene has begun to load when this returns.
    void Move(SceneType type, const SceneArgs& args = {}, MoveOptions options = {});
    /// The same, also into the current scene.
    void ChangeScene(SceneType type, const SceneArgs& args = {}, bool isLoading = true);

    void PushScene(bool isLoading, const SceneArgs& args);
    /// To the town if the back stack is empty.
    void PopScene();
    void ClearStack() { sceneTypeStack.clear(); }

    /// Made when it is first asked for, and then kept.
    std::shared_ptr<SceneBase> GetScene(SceneType type);
    void ClearScene() { sceneList.clear(); }

    SceneType currentSceneType = SceneType::None;
    std::shared_ptr<SceneBase> currentScene;
    std::function<std::unique_ptr<SceneBase>(SceneType)> createScene = CreateScene;

private:
    struct SceneStackData {
        SceneType sceneType;
        bool isLoading;
        SceneArgs args;
    };

    void Tick() override;
    void LeaveFor(const SceneStackData& next);

    std::map<SceneType, std::shared_ptr<SceneBase>> sceneList;
    std::vector<SceneStackData> sceneTypeStack;
};

} // namespace game
