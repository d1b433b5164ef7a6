#include "game/flow/scene_move_manager.h"

#include "game/ui/ui_manager.h"

namespace game {

void SceneMoveManager::Move(SceneType type, const SceneArgs& args, MoveOptions options)
{
    if (type == currentSceneType)
        return;
    if (options.isPush)
        PushScene(options.isLoading, args);
    ChangeScene(type, args, options.isLoading);
}

void SceneMoveManager::ChangeScene(SceneType type, const SceneArgs& args, bool isLoading)
{
    if (currentScene)
        UIManager::Instance()->CloseAllStack();
    LeaveFor({type, isLoading, args});
}

void SceneMoveManager::PushScene(bool isLoading, const SceneArgs& args)
{
    if (currentScene)
        sceneTypeStack.push_back({currentSceneType, isLoading, args});
}

void SceneMoveManager::PopScene()
{
    if (sceneTypeStack.empty())
        return ChangeScene(SceneType::TownScene);
    const SceneStackData top = std::move(sceneTypeStack.back());
    sceneTypeStack.pop_back();
    LeaveFor(top);
}

void SceneMoveManager::LeaveFor(const SceneStackData& next)
{
    if (const std::shared_ptr<SceneBase> left = currentScene) {
        left->Exit();
        left->StopRoutines(EndsOn::Destruction);
    }

    const std::shared_ptr<SceneBase> entered = currentScene = GetScene(next.sceneType);
    if (!entered)
        return LogError("there is no scene {}", NameOf(next.sceneType));
    if (next.isLoading)
        UIManager::Instance()->ShowLoading();
    if (currentSceneType != next.sceneType)
        entered->enterType = std::exchange(currentSceneType, next.sceneType);
    entered->Enter(next.args);
}

std::shared_ptr<SceneBase> SceneMoveManager::GetScene(SceneType type)
{
    std::shared_ptr<SceneBase>& scene = sceneList[type];
    if (!scene)
        scene = createScene(type);
    return scene;
}

void SceneMoveManager::Tick()
{
    // Held here, as a state may move on and have the cache cleared in the middle of its own call.
    if (const std::shared_ptr<SceneBase> scene = currentScene)
        scene->UpdateScene();
    if (const std::shared_ptr<SceneBase> scene = currentScene)
        scene->EscapeBackButton();
}

} // namespace game
