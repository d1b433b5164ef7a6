#pragma once

#include "engine/app/world.h"
#include "engine/routine/routine.h"
#include "game/game.h"

namespace game {

/// Stands in for the games service that Android phones have, and which signs their owner in by itself.
class GamesService final : RoutineOwner {
public:
    void Initialize()
    {
        const bool isThere = World::Current().platform.facts.system == System::Android;
        CallLater("sign in", 0, [this, isThere] { isThere ? onLoginSucceeded() : onLoginFailed(); });
    }

    const std::string localPlayerId = "g0000000001";
    Event<> onLoginSucceeded;
    Event<> onLoginFailed;
};

} // namespace game
