#pragma once

#include "engine/app/world.h"
#include "engine/routine/waits.h"
#include "game/game.h"

namespace game {

/// For things that come one after another, perhaps faster than the frames do: all that are due in a frame come in it.
inline Until SecondsAfter(Ticks start, double seconds)
{
    return Until([due = start + ToTicks(seconds)] { return Time().Now() >= due; });
}

} // namespace game
