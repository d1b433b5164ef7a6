#pragma once

#include "engine/routine/routine.h"
#include "game/core/scene_type.h"

namespace game {

/// What a scene is told when it is entered; each reads what it needs.
struct SceneArgs {
    std::optional<std::string> from; ///< "title", "main", or the name of the dungeon that is left.
    std::optional<int64_t> stage;    ///< The stage to fight on.
    SceneType previous = SceneType::None;
};

/// Drives one kind of scene: names its assets, waits for the player's records, hands over, and cleans up.
/// The same state serves every visit; its routines end with each.
class SceneBase : public RoutineOwner {
public:
    virtual ~SceneBase() = default;

    /// Reads the arguments and calls `LoadingProcess`.
    virtual void Enter(const SceneArgs& args) = 0;
    /// Sets `GameManager::sceneType`, queues the scene's assets and starts the loading run.
    virtual void LoadingProcess() = 0;
    /// Calls `Initialize` as soon as `loadingParseCount` is down to 0.
    void StartDBParseChecker();
    virtual void Initialize() {}
    virtual void UpdateScene() {}
    /// Releases what the scene used.
    virtual void Terminate() = 0;
    virtual void Exit() { Terminate(); }
    virtual void EscapeEvent() = 0;

    /// Takes the back key for `EscapeEvent`, unless the key is switched off or a loading run is under way.
    void EscapeBackButton();

    int loadingParseCount = 0;
    SceneType enterType = SceneType::None; ///< The scene from which the player came into this one.

private:
    friend class SceneMoveManager;

    Routine LoadingChecker();
};

/// A new state of that type; none if there is no such scene.
std::unique_ptr<SceneBase> CreateScene(SceneType type);

} // namespace game
