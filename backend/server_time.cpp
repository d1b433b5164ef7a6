#include "backend/server_time.h"

#include <fmt/format.h>

#include <ctime>

namespace backend {

using namespace std::chrono;

std::string FormatTime(ServerTime time)
{
    const year_month_day date(floor<days>(time));
    const hh_mm_ss clock(time - floor<days>(time));
    return fmt::format("{:04}-{:02}-{:02} {:02}:{:02}:{:02}", int(date.year()), unsigned(date.month()),
                       unsigned(date.day()), clock.hours().count(), clock.minutes().count(), clock.seconds().count());
}

std::optional<ServerTime> ParseTime(const std::string& text)
{
    for (const char* format : {"%Y-%m-%d %H:%M:%S", "%Y-%m-%dT%H:%M:%S"}) {
        std::tm parts{};
        if (strptime(text.c_str(), format, &parts) != text.c_str() + text.size())
            continue;
        const year_month_day date = year(parts.tm_year + 1900) / (parts.tm_mon + 1) / parts.tm_mday;
        if (date.ok())
            return local_days(date) + hours(parts.tm_hour) + minutes(parts.tm_min) + seconds(parts.tm_sec);
    }
    return std::nullopt;
}

} // namespace backend
