#pragma once

#include "engine/store/settings.h"
#include "game/game.h"

namespace game {

/// Whether the player wants his fighter to play by himself: `Service<PlayMode>()`. The HUD's `FightControls` make the
/// fighter follow it.
class PlayMode {
public:
    bool IsAutoMode() const { return forThisScene.value_or(PlainSettings().Get<int>(Setting) == 1); }
    void SetChangePlayMode() { Store(!IsAutoMode()); }
    void SetPlayModeManual() { Store(false); }

    /// Holds in place of the stored choice until the player makes a new one, or the scene ends.
    std::optional<bool> forThisScene;

private:
    static constexpr std::string_view Setting = "PlaMode";

    void Store(bool isAuto)
    {
        forThisScene.reset();
        PlainSettings().Set(Setting, int64_t{isAuto});
    }
};

} // namespace game
