#pragma once

#include "engine/scene/view.h"
#include "game/game.h"

namespace game {

/// One part of the HUD, with its own views and routines. The HUD outlives the scenes, and tells its panels of each.
class HudPanel : public Component {
public:
    /// A play scene begins, or with `isRetry` the next run in the same dungeon.
    virtual void Setup(bool /*isRetry*/) {}
    /// The scene ends: whatever was started for it stops.
    virtual void AllDispose() {}
};

} // namespace game
