#pragma once

#include "game/core/rand_util.h"

namespace game {

/// How an attempt to raise an orora, a ring or an artifact has ended. Only the first two have cost anything.
enum class Enhancement { Raised, Failed, AtMaximum, Lacking };

inline bool Succeeds(double percent, GameRandom& random)
{
    return random.Range(0.f, 100.f) <= percent;
}

} // namespace game
