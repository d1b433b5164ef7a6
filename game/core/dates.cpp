/*
 * Reads and writes calendar texts, and does the date arithmetic for daily and weekly turns. The
 * readers check the whole form before they convert a digit, and the short form goes through the
 * long one. The device's local time is the world's UTC time plus the platform's offset in minutes.
 */
#include "game/core/dates.h"

#include "engine/app/world.h"

#include <charconv>

namespace game::GameUtil {
namespace {

using namespace std::chrono;

constexpr std::string_view DateTimeForm = "0000-00-00 00:00:00";
constexpr std::string_view DateForm = "0000-00-00";
constexpr std::array<std::string_view, 7> WeekdayNames = {"일요일", "월요일", "화요일", "수요일",
                                                          "목요일", "금요일", "토요일"};

bool IsDigit(char letter)
{
    return letter >= '0' && letter <= '9';
}

local_time<milliseconds> ExactLocalNow()
{
    const World& world = World::Current();
    return local_time<milliseconds>(world.UtcNow().time_since_epoch() + minutes(world.platform.facts.utcOffsetMinutes));
}

} // namespace

std::optional<DateTime> GetDateTimeFormat(std::string_view text)
{
    // A digit in the form stands for any digit; all else must match exactly. As the lengths must
    // agree too, the fixed places read below lie within the text.
    const auto fits = [](char letter, char form) { return IsDigit(form) ? IsDigit(letter) : letter == form; };
    if (!std::ranges::equal(text, DateTimeForm, fits))
        return std::nullopt;

    const auto numberAt = [text](size_t place) {
        int number = 0;
        // Stops at the first character that is no digit, so from place 5 of "2026-01-05 12:30:00"
        // it reads 1.
        std::from_chars(text.data() + place, text.data() + text.size(), number);
        return number;
    };
    const year_month_day date = year(numberAt(0)) / numberAt(5) / numberAt(8);
    const int hour = numberAt(11), minute = numberAt(14), second = numberAt(17);
    // `ok` turns down days such as February 30.
    if (!date.ok() || hour > 23 || minute > 59 || second > 59)
        return std::nullopt;
    return local_days(date) + hours(hour) + minutes(minute) + seconds(second);
}

std::optional<DateTime> GetDateTimeFormat2(std::string_view text)
{
    return GetDateTimeFormat(fmt::format("{} 00:00:00", text));
}

bool HasDayTurned(DateTime last, DateTime now)
{
    // From 00:00:10 back to 23:59:50 the evening before gives -1 and no new day; -2 does count.
    const days passed = floor<days>(now) - floor<days>(last);
    return passed != days(0) && passed != days(-1);
}

local_days StartOfWeek(DateTime time)
{
    const local_days today = floor<days>(time);
    // Weekdays subtract to 0 up to 6, never below: Sunday 2026-01-11 less 6 days gives Monday
    // 2026-01-05.
    return today - (weekday(today) - Monday);
}

std::string DateTimeText(DateTime time)
{
    const local_days midnight = floor<days>(time);
    const year_month_day date(midnight);
    const hh_mm_ss clock(time - midnight);
    return fmt::format("{:04}-{:02}-{:02} {:02}:{:02}:{:02}", int(date.year()), unsigned(date.month()),
                       unsigned(date.day()), clock.hours().count(), clock.minutes().count(), clock.seconds().count());
}

std::string DateText(DateTime time)
{
    return DateTimeText(time).substr(0, DateForm.size());
}

DateTime LocalNow()
{
    return floor<seconds>(ExactLocalNow());
}

int64_t UnixTimeNow()
{
    return floor<seconds>(World::Current().UtcNow()).time_since_epoch().count();
}

std::string GetUUID()
{
    const auto now = ExactLocalNow();
    const DateTime second = floor<seconds>(now);

    std::string id = DateTimeText(second);
    std::erase_if(id, std::not_fn(IsDigit));

    // Padded first, so that 50 ms becomes "050" and then "05", distinct from the "5" of 500 ms. 0
    // ms leaves nothing, hence the 14 digits.
    std::string fraction = fmt::format("{:03}", (now - second).count());
    while (fraction.ends_with('0'))
        fraction.pop_back();
    return id + fraction;
}

std::string_view GetYoilName(int day)
{
    return day >= 0 && day < std::ssize(WeekdayNames) ? WeekdayNames[day] : "";
}

} // namespace game::GameUtil
