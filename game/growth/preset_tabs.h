#pragma once

#include "engine/scene/view.h"
#include "engine/widget/toggle.h"
#include "game/game.h"

namespace game {

/// A row of tabs of which each is named after its preset, as "Preset3", and may stand anywhere. Presets count from 0.
struct PresetTabs {
    void OnChosen(Component& listener, std::function<void(int chosen)> choose) const;
    void Show(int shown) const;

    std::vector<View<Toggle>> preset;
    VIEWS(preset)
};

} // namespace game
