#pragma once

#include "engine/widget/clips.h"
#include "engine/widget/label.h"
#include "game/hud/hud_panel.h"

namespace game {

/// The countdown before the town boss appears and before a raid starts.
class EventBossCount : public HudPanel {
public:
    void AllDispose() override { HideEventBossCount(); }

    /// Call it whenever the whole second drops; the strip goes by itself if no further count follows. Counts are kept
    /// within 0 to 3. The title announces the town boss.
    void Show(int count, bool hasTitle);
    void HideEventBossCount();

    VIEWS(root, title, digit)

private:
    void OnCreated() override;

    View<Clips> root;
    View<> title;
    View<Label> digit;
};

} // namespace game
