#pragma once

#include "game/core/event_bus.h"
#include "game/core/singletons.h"
#include "game/server/pending_saves.h"

namespace game {

enum class SceneType;

/// Saves what the player gains without pressing anything: a part of it every minute, and all on leaving a scene, on a
/// pause and before quitting or restarting. It also finds out how long a player who comes back has been away.
class SynchronousManager : public Singletons<SynchronousManager> {
public:
    /// Everything that the server doesn't have yet, or only what waits and the part whose turn it is.
    Saving SynchronizationSave(bool isAllSync);

    /// Saves, then quits. If that save fails the game goes on, and the next request quits whatever comes of its save.
    /// If it hangs, the next request quits at once.
    void ApplicationQuit();
    bool IsQuitting() const { return quitting.IsRunning(); }
    /// Starts the game afresh once everything is saved, or once that has failed or taken too long.
    void SaveAndRestart();

    /// The HUD stops counting down to the sleep screen (false), or starts over (true).
    Event<bool> sleepCheckWanted;
    /// The player is back after long enough for the offline reward; it tells `UnpaidTimeAway`.
    Event<TimeSpan> returnedFromAway;

private:
    void OnCreated() override;
    void Tick() override;
    void OnPaused(bool isPaused) override;
    void OnDestroyed() override;

    bool IsValid() const;
    Saving SaveNextPart();
    std::pair<Change, PendingSaves::FollowUp> TakeNextPart();
    Routine SynchronizationSchedule();
    Routine OfferOfflineReward();
    Task<bool> SaveEverything();
    Routine QuitGameAsync();
    Routine RestartGameAsync();

    int networkSyncIndex = 0; ///< The next part's turn; the stage and the town share it.
    std::optional<SceneType> lastScene;
    bool hasQuitFailed = false;
    double quittingSince = 0;
    RoutineGroup returning{this, Step::RealTime};
    RoutineGroup quitting{this, Step::RealTime};
    RoutineGroup restarting{this, Step::RealTime};
};

} // namespace game
