#pragma once

#include "game/game.h"

namespace game {

/// Renews and saves the daily records if the server's date is not that of the player's last refresh.
/// Every reply to a form comes by here.
void CheckNextDayInitData();

/// Whether the server's date has moved on since the last refresh, or since the day was last turned here. A player who
/// has never had a refresh is on a new day.
bool IsNewDay();

/// The daily records are those of the server's date, even while replies still say otherwise.
void NoteDayTurned();

/// The weekly ranking is made when its week is over, and gives its bonus all through the next.
void NoteRanksLoaded();
bool AreRanksOutdated();

/// Asks the server when its day is over. For a screen that tells what is left of the day where nothing is saved, so
/// that no reply would turn it.
Routine FollowTheDay();

} // namespace game
