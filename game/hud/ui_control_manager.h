#pragma once

#include "game/core/singletons.h"

namespace game {

/// The HUD of every play scene. So far it shows nothing: it starts the fight and receives the player who arrives.
class UIControlManager : public Singletons<UIControlManager> {
public:
    /// Each scene calls this once the player's records are there.
    void Setup();

private:
    void OnCreated() override;
    void OnPlayerArrived();
};

} // namespace game
