#pragma once

#include "engine/app/event.h"
#include "engine/routine/routine.h"
#include "game/game.h"

namespace game {

/// Stands in for the service that shows videos for a reward. One is ready a moment after the start, and after the last.
class VideoService final : RoutineOwner {
public:
    void Init(std::string appKey);
    bool IsReady() const { return isLoaded; }
    /// Ends with `onClosed`, or without a network with `onShowFailed`.
    void Show();
    void SetPaused(bool paused) { showing.SetPaused(paused); }
    /// Whether it is set up as it has to be, which it also tells the log.
    bool ValidateIntegration() const;

    Event<> onOpened;
    Event<int> onRewarded; ///< With the amount.
    Event<> onClosed;
    Event<const std::string&> onShowFailed; ///< With the reason.
    Event<const std::string&> onClicked;    ///< With the placement's name.

private:
    void LoadNext();
    Routine Play();
    Task<> ShowPage();

    std::string appKey;
    bool isLoaded = false;
    RoutineGroup showing{this, Step::RealTime};
};

} // namespace game
