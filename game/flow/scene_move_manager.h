#pragma once

#include "game/core/singletons.h"
#include "game/flow/scene_base.h"

namespace game {

struct MoveOptions {
    bool isLoading = true; ///< The loading screen covers the move.
    bool isPush = false;   ///< `PopScene` leads back to the scene that is left.
};

/// Moves from one scene state to the next, and gives the current one the back key.
class SceneMoveManager : public Singletons<SceneMoveManager> {
public:
    /// Does nothing if that scene is the current one. The new scene has begun to load when this returns.
    void Move(SceneType type, const SceneArgs& args = {}, MoveOptions options = {});
    /// The same, also into the current scene.
    void ChangeScene(SceneType type, const SceneArgs& args = {}, MoveOptions options = {});

    /// Remembers the current scene, which `PopScene` will enter with these arguments.
    void PushScene(const SceneArgs& args, bool isLoading = true);
    /// Back to the scene that was remembered last, and to the town if there is none.
    void PopScene();
    /// Where `PopScene` leads.
    SceneType WayBack() const;
    void ClearStack() { sceneTypeStack.clear(); }

    /// Made when it is first asked for, and then kept.
    std::shared_ptr<SceneBase> GetScene(SceneType type);
    void ClearScene() { sceneList.clear(); }

    SceneType currentSceneType{}; ///< None before the first move.
    std::shared_ptr<SceneBase> currentScene;
    std::function<std::unique_ptr<SceneBase>(SceneType)> createScene = CreateScene;

private:
    struct SceneStackData {
        SceneType sceneType;
        bool isLoading;
        SceneArgs args;
    };

    void Tick() override;

    std::map<SceneType, std::shared_ptr<SceneBase>> sceneList;
    std::vector<SceneStackData> sceneTypeStack;
};

} // namespace game
