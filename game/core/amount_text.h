#pragma once

#include "game/game.h"

// A large amount is cut into groups of four digits and shows its two highest, each with its letter: "a" for 10^4,
// "b" for 10^8, on to "z". What lies beyond that shows as "∞", and what is no number as "0".

namespace game::GameUtil {

/// For goods and prices: "9,999", "1a", "1b2345a". A debt is written out: "-15,000".
std::string GetCommaFormat(double value);
std::string GetCommaFormat(int64_t value);

inline std::string GetCommaFormat(int value)
{
    return GetCommaFormat(int64_t{value});
}

/// Without separators, and with a second group even when it is zero: "9999", "1a0", "1b0a".
std::string GetUnitFormat(double value);

inline std::string GetDamageFormat(double value)
{
    return GetUnitFormat(value);
}

/// Rounded, in full, with a comma between the thousands: "1,234,568".
std::string GetSeparatedDigits(double value);

/// An amount as the server wants it: rounded digits without separators, and an empty text for 0.
std::string GetThousandCommaText(double value);

} // namespace game::GameUtil
