#pragma once

#include "engine/routine/task.h"
#include "game/core/event_bus.h"

// The popups that greet a player who has signed in, one after the other: no step starts the next itself.
// `GameManager::isDoneShowingPopup` is set when the first has come up, or when it is clear that none will.

namespace game {

/// In the order in which they come.
enum class ArrivalStep { NoticeBoard, OfflineReward, RaidReward };

/// Shows its popup if that is due, and ends when the player has closed it or when it cannot be shown.
using ArrivalPopup = Task<> (*)(TimeSpan timeAway);

/// A feature joins with one of these in its source file: `const OnArrival joined(ArrivalStep::NoticeBoard, Show);`.
/// The notice board is called only when the server wants it seen and the player has not put it off for the day, the
/// offline reward only after long enough away, the raid's each time.
class OnArrival {
public:
    OnArrival(ArrivalStep step, ArrivalPopup popup);
    OnArrival(const OnArrival&) = delete;
    ~OnArrival();

private:
    ArrivalStep step;
    ArrivalPopup replaced;
};

/// In the plain settings: the server's time at which the player has put the notice board off for a day.
constexpr std::string_view NoticeSkipDateKey = "saved_event_skip_date";

} // namespace game
