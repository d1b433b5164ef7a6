/*
 * Reads times and names periods by their first date, as text.
 */
#include "backend/server_time.h"

#include <algorithm>

namespace backend {

using namespace std::chrono;

std::optional<ServerTime> ParseTime(std::string text)
{
    std::ranges::replace(text, 'T', ' ');
    return GameUtil::GetDateTimeFormat(text);
}

std::string StartOf(Period period, ServerTime time)
{
    const local_days today = floor<days>(time);
    switch (period) {
    case Period::Day: return GameUtil::DateText(today);
    case Period::Week: return GameUtil::DateText(GameUtil::StartOfWeek(time));
    // The 17th is 16 days after the 1st, so 2026-03-17 gives 2026-03-01.
    case Period::Month: return GameUtil::DateText(today - (year_month_day(today).day() - 1d));
    // The same date whatever the time.
    case Period::Ever: return GameUtil::DateText({});
    }
}

} // namespace backend
