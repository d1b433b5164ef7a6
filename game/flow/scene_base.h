#pragma once

#include "engine/routine/routine.h"
#include "game/game.h"

namespace game {

enum class SceneType;

/// What a scene is told when it is entered; each reads what it needs.
struct SceneArgs {
    std::optional<std::string> from; ///< "title", "main", or the name of the dungeon that is left.
    std::optional<int64_t> stage;    ///< The stage to fight on.
};

/// Drives one kind of scene: names its assets, hands over when they are there, and cleans up.
/// The same state serves every visit; its routines end with each.
class SceneBase : public RoutineOwner {
public:
    virtual ~SceneBase() = default;

    /// Reads the arguments and calls `LoadingProcess`.
    virtual void Enter(const SceneArgs& args) = 0;
    /// Sets `GameManager::sceneType`, queues the scene's assets and starts the loading run.
    virtual void LoadingProcess() = 0;
    /// Releases what the scene used.
    virtual void Terminate() = 0;
    virtual void Exit() { Terminate(); }
    virtual void EscapeEvent() = 0;

    /// Takes the back key for `EscapeEvent`, unless the key is switched off or a loading run is under way.
    void EscapeBackButton();

    SceneType enterType{}; ///< The scene from which the player came into this one; none at first.

private:
    friend class SceneMoveManager;
};

/// A new state of that type; none if there is no such scene.
std::unique_ptr<SceneBase> CreateScene(SceneType type);

} // namespace game
