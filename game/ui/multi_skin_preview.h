#pragma once

#include "engine/scene/component.h"
#include "game/game.h"

namespace game {

/// Dresses the skeleton on its object in what the player wears, and again whenever that changes.
class MultiSkinPreview : public Component {
public:
    void SetWearView();

private:
    void OnStarted() override;
};

} // namespace game
