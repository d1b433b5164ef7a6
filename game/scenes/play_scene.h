#pragma once

#include "game/flow/scene_base.h"

// What the scenes in which the player plays have in common on their way in.

namespace game {

class ScenePlay : public SceneBase {
public:
    void Enter(const SceneArgs&) override { LoadingProcess(); }
    void Terminate() override;
    void Exit() override;

protected:
    /// Loads what is queued and then the scene's template. `LoadComplete` follows, unless the player has moved on.
    void StartLoading(SceneType type);
    virtual Routine LoadComplete();

    /// Calls `Initialize` as soon as the player's records are there.
    void StartDBParseChecker() { Start(LoadingChecker()); }
    /// Sets up the stats and the HUD. Each scene's own calls this and begins it.
    virtual void Initialize();

private:
    Routine LoadingChecker();
};

/// The windows that can be opened during play. They stay for the rest of the run.
void QueuePlayWindows();

/// For the first scene after the title. It asks again after each failure that the player has seen and that does not
/// end the game; false after one that does. With `greetsPlayer` the popups of the arrival follow.
Task<bool> LoadWholePlayer(bool greetsPlayer = true);

} // namespace game
