#pragma once

#include "game/core/dates.h"
#include "game/core/event_bus.h"

// The time away that the offline reward has yet to pay for. It is a row of the player's configuration, so the save that
// moves the server's "last update" carries it, and the save that brings the reward clears it: it outlasts other saves,
// restarts and crashes, and is paid once. Only the server's clock counts.

namespace game {

/// All absences of five minutes or more since the last `SaveOfflineReward`. Ask in the step that pays.
TimeSpan UnpaidTimeAway();
void SettleTimeAway();

/// Every reply comes by here, so that the server's time can be told between replies.
void NoteServerTime();
/// None before the first reply.
std::optional<DateTime> ServerTimeAt(Ticks realTime);

/// The game stops playing. After a computer's sleep this is only heard on waking, with the game's clock where it was.
void BeginAbsence();
bool IsAbsent();
/// Call it after a reply that was asked for since the player came back, which was at this real time.
void EndAbsence(Ticks backSince);
/// After the run's first load: the player has been away since the last save, or since a pause that never ended.
void CountTimeSinceLastRun();

} // namespace game
