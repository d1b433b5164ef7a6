#pragma once

#include "game/hud/hud_panel.h"

namespace game {

/// The countdown across the screen before the town's boss and before a raid.
class EventBossCount : public HudPanel {
public:
    /// From 3 to 0; any other count is taken as the nearest of these. After the 0 it hides by itself.
    void Show(int count, bool hasTitle);
    void HideEventBossCount();
};

} // namespace game
