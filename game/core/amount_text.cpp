/*
 * Writes amounts for display, as digits with commas or in groups of 10000 with a letter each, from
 * a for 10^4 to z for 10^104. WithUnits shows the two highest groups and cuts off the rest. The
 * public functions keep negative numbers and NaN away from it.
 */
#include "game/core/amount_text.h"

#include <algorithm>
#include <cmath>

namespace game::GameUtil {
namespace {

constexpr int GroupSize = 10000;
constexpr std::string_view UnitLetters = "abcdefghijklmnopqrstuvwxyz";
constexpr std::string_view BeyondTheUnits = "∞";
constexpr double MostExactAmount = 0x1p53;
constexpr double RoundingAllowance = 1e-14;

enum class ZeroGroup { Omitted, Kept };

/// Whole numbers are split as such, because a double would blur those above 2^53.
template <class Number>
std::string WithUnits(Number amount, ZeroGroup zeroGroup)
{
    // The double nearest to a round amount such as 1e37 may lie just below it, and would be written 9i9999h.
    if constexpr (std::floating_point<Number>)
        if (amount > MostExactAmount)
            amount *= 1 + RoundingAllowance;

    size_t unit = 0;
    int second = 0;
    // Each round moves up one letter and overwrites the group split off before, so only the last
    // one remains: 123456789 leaves 1 and 2345, written 1b2345a. From 10^108 on the letters run
    // out, which also ends the loop for infinity.
    for (; amount >= GroupSize; amount /= GroupSize) {
        if (++unit > UnitLetters.size())
            return std::string(BeyondTheUnits);
        // Infinity is left out below, as its remainder is NaN, which can't be cast to int.
        if constexpr (std::integral<Number>)
            second = static_cast<int>(amount % GroupSize);
        else if (std::isfinite(amount))
            second = static_cast<int>(std::fmod(amount, GroupSize));
    }

    const auto group = [](int digits, size_t unit) {
        return unit == 0 ? fmt::to_string(digits) : fmt::to_string(digits) + UnitLetters[unit - 1];
    };
    // 20000 is 2a with zeros omitted and 2a0 with zeros kept.
    const bool showsSecond = unit > 0 && (second != 0 || zeroGroup == ZeroGroup::Kept);
    return group(static_cast<int>(amount), unit) + (showsSecond ? group(second, unit - 1) : "");
}

std::string WithCommas(std::string digits)
{
    const int firstDigit = digits.starts_with('-') ? 1 : 0;
    // The sign doesn't count as a digit: -123 gets no comma, and -1234567 becomes -1,234,567.
    for (int at = static_cast<int>(digits.size()) - 3; at > firstDigit; at -= 3)
        digits.insert(at, 1, ',');
    return digits;
}

/// Halves go away from zero.
std::string RoundedDigits(double value)
{
    constexpr double Largest = std::numeric_limits<double>::max();
    const double whole = std::round(std::clamp(value, -Largest, Largest));
    // The comparison also catches minus zero, which is what -0.4 rounds to.
    return whole == 0 || std::isnan(whole) ? "0" : fmt::format("{:.0f}", whole);
}

} // namespace

std::string GetCommaFormat(double value)
{
    return value >= GroupSize ? WithUnits(value, ZeroGroup::Omitted) : GetSeparatedDigits(value);
}

std::string GetCommaFormat(int64_t value)
{
    return value >= GroupSize ? WithUnits(value, ZeroGroup::Omitted) : WithCommas(fmt::to_string(value));
}

std::string GetUnitFormat(double value)
{
    if (std::isnan(value))
        return "0";
    // -0.5 has no whole part, so it is written as 0 without a minus.
    return (value <= -1 ? "-" : "") + WithUnits(std::abs(value), ZeroGroup::Kept);
}

std::string GetSeparatedDigits(double value)
{
    // RoundedDigits would turn infinity into the digits of the largest double, so it is written
    // with the sign for it instead.
    if (std::isinf(value))
        return GetUnitFormat(value);
    return WithCommas(RoundedDigits(value));
}

std::string GetThousandCommaText(double value)
{
    const std::string digits = RoundedDigits(value);
    // Plain digits without commas, and an empty string for what rounds to zero, such as 0.4.
    return digits == "0" ? "" : digits;
}

} // namespace game::GameUtil
