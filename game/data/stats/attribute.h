#pragma once

#include "engine/app/event.h"
#include "engine/routine/routine.h"
#include "game/data/stats/compute_stats.h"

namespace game {

struct Striker;

struct RefreshOptions {
    bool storePowerDmg = false; ///< Keeps the combat power in `DataManager`, to show later how it has changed.
};

namespace GameData {

/// The stats of the player who is signed in, as last worked out. All are 0 until the first refresh is complete.
class Attribute : public CombatStats {
public:
    /// Call it after any change that feeds the stats. They change all at once in a later frame, and then `done` is
    /// called. Every call makes one run, and runs end in the order of their calls.
    void Refresh(RefreshOptions options = {}, std::function<void()> done = {});

    bool isLoadedComplete = false;
    Event<> refreshed; ///< After every run.

private:
    Routine RefreshDataRoutine(RefreshOptions options, std::function<void()> done);

    RoutineGroup runs;
};

} // namespace GameData

/// The player who is signed in, with this World's tables and random numbers.
Striker LocalStriker();

} // namespace game
