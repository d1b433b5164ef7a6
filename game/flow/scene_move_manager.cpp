/*
 * Switches between scene states and remembers the way back. Move and PopScene both end in
 * ChangeScene, which exits the state being left, takes the next one from the cache and enters it.
 * A state stays cached by its type, so a later visit can meet the same object.
 */
#include "game/flow/scene_move_manager.h"

#include "game/core/scene_type.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_type.h"

namespace game {

void SceneMoveManager::Move(SceneType type, const SceneArgs& args, MoveOptions options)
{
    if (type == currentSceneType)
        return;
    if (options.isPush)
        PushScene(args, options.isLoading);
    ChangeScene(type, args, options);
}

void SceneMoveManager::PushScene(const SceneArgs& args, bool isLoading)
{
    if (currentScene)
        sceneTypeStack.push_back({currentSceneType, isLoading, args});
}

void SceneMoveManager::PopScene()
{
    // With an empty stack the way back leads to the town, as WayBack also tells.
    SceneStackData back{SceneType::TownScene, true, {}};
    if (!sceneTypeStack.empty()) {
        back = std::move(sceneTypeStack.back());
        // Removed before the change, so that a scene which pushes while it is entered finds the
        // stack already shortened.
        sceneTypeStack.pop_back();
    }
    ChangeScene(back.sceneType, back.args, {.isLoading = back.isLoading});
}

SceneType SceneMoveManager::WayBack() const
{
    return sceneTypeStack.empty() ? SceneType::TownScene : sceneTypeStack.back().sceneType;
}

void SceneMoveManager::ChangeScene(SceneType type, const SceneArgs& args, MoveOptions options)
{
    if (currentScene) {
        UIManager::Instance()->CloseAllStack();
        UIManager::Instance()->CloseUI(UIType::PopupTooltip); // It is seldom stacked.
    }
    // This copy keeps the state alive until its Exit is over, even if the cache lets go of it.
    if (const std::shared_ptr<SceneBase> left = currentScene) {
        left->Exit();
        left->StopRoutines(EndsOn::Destruction);
    }

    const std::shared_ptr<SceneBase> entered = currentScene = GetScene(type);
    if (!entered)
        return LogError("there is no scene {}", NameOf(type));
    if (options.isLoading)
        UIManager::Instance()->ShowLoading();
    // Set before Enter, which may read it: going from town to battle, the battle's enterType is
    // TownScene. Returning to the type that is already current leaves it as it was.
    if (currentSceneType != type)
        entered->enterType = std::exchange(currentSceneType, type);
    entered->Enter(args);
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
        scene->EscapeBackButton();
}

} // namespace game
