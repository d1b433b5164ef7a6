#pragma once

namespace game {

/// Renews and saves the daily records if the server's date is not that of the player's last refresh.
/// Every reply to a form comes by here.
void CheckNextDayInitData();

/// Whether the two dates in `DataManager` differ, and the day has not been turned here yet. A player who has never had
/// a refresh is on a new day.
bool IsNewDay();

/// The daily records are those of the server's date, even while replies still say otherwise.
void NoteDayTurned();

} // namespace game
