#pragma once

#include "engine/routine/task.h"
#include "game/battle/arena.h"
#include "game/dungeons/dungeon_spec.h"

namespace game {

class MapBinding;
struct TimeLimit;

/// The fight in a dungeon: one run after another on the same map, each of which ends once. It stands in the template of
/// its scene. A mode plays `Run`, and wherever a run can end, pays only `if (EndRun())`.
class DungeonArena : public Arena {
public:
    /// None in any other scene.
    static DungeonArena* Current();

    /// For the scene, once the HUD is set up: hero, map, music and the first run.
    void Begin();
    /// For the result popup: sets the HUD up again, readies the skills and starts the next run. Only after an end.
    void Retry();

    bool IsRunning() const { return state == State::Running; }
    const DungeonSpec& Spec() const;

protected:
    virtual std::string MapName() const { return std::string(Spec().map); }
    /// Once a visit, when hero and map are there.
    virtual void Prepare(MapBinding& /*map*/) {}
    /// Opens the boss bar, brings the monsters and starts the clock. The hero is free and the button for withdrawing is
    /// shown by then. It may be over long before the run is. If it throws a `DataError`, as when the tables lack what
    /// it needs, the player is taken back.
    virtual Task<> Run(bool isRetry) = 0;
    /// The run has ended in whatever way, also by the player's leaving.
    virtual void OnRunEnded() {}

    /// True only the first time in a run. It holds the hero, closes the bar and stops `run`, so a routine of that group
    /// that calls it must not wait for anything afterwards.
    bool EndRun();
    /// Ends the run, and takes the player back without a result.
    void Lose();
    void StartClock(TimeLimit limit, std::function<void()> onTimeOut);

    /// For `MonsterTraits`: that of every monster in a dungeon.
    static float Evasion();
    static void HoldHero(bool isHeld);
    /// Starts the music over, fades to black, and comes back with the hero at the origin.
    Task<> Interlude() const;

    /// `Run`, and whatever else is started beside it to end with the run.
    RoutineGroup run{this};

private:
    enum class State { Waiting, Running, Ended, Left };

    void PlayMusic() const;
    void StartRun(bool isRetry);
    Routine PlayRun(bool isRetry);

    State state = State::Waiting;
};

} // namespace game
