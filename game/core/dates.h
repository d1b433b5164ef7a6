#pragma once

#include "game/game.h"

#include <chrono>

namespace game {

/// A reading of a calendar and a clock, in no particular time zone: the server's or the device's.
using DateTime = std::chrono::local_seconds;

namespace GameUtil {

/// Reads exactly "2026-01-05 12:30:00"; none for any other form, or a day or time that does not exist.
std::optional<DateTime> GetDateTimeFormat(std::string_view text);
/// Reads exactly "2026-01-05", as the start of that day.
std::optional<DateTime> GetDateTimeFormat2(std::string_view text);

/// Whether a new day has begun since `last`. A clock that steps back over midnight begins none, as it will soon pass it
/// again; one that was wrong by more than a day and is put right does, or everything daily would stand still.
bool HasDayTurned(DateTime last, DateTime now);
/// The Monday with which its week begins.
std::chrono::local_days StartOfWeek(DateTime time);

/// "2026-01-05 12:30:00"
std::string DateTimeText(DateTime time);
/// "2026-01-05"
std::string DateText(DateTime time);

/// What the device's clock shows.
DateTime LocalNow();
int64_t UnixTimeNow();

/// The id of a crafted ring: the local time down to the millisecond, in 14 to 17 digits.
std::string GetUUID();

/// The source text of a weekday's name, from 0 for Sunday to 6; empty for any other number.
std::string_view GetYoilName(int day);

} // namespace GameUtil

} // namespace game
