#pragma once

#include <charconv>
#include <cmath>
#include <concepts>
#include <limits>
#include <string_view>
#include <utility>

namespace engine {

/// The value cut towards zero, or the nearest one that `To` can hold; NaN gives 0.
template <std::integral To, class From>
constexpr To Saturate(From value)
{
    using Limits = std::numeric_limits<To>;
    if constexpr (std::floating_point<From>) {
        if (value != value)
            return 0;
        if (value >= static_cast<From>(Limits::max()))
            return Limits::max();
        return value <= static_cast<From>(Limits::min()) ? Limits::min() : static_cast<To>(value);
    } else {
        if (std::in_range<To>(value))
            return static_cast<To>(value);
        return value > 0 ? Limits::max() : Limits::min();
    }
}

template <std::signed_integral T>
constexpr T SaturatingAdd(T a, T b)
{
    T sum;
    if (!__builtin_add_overflow(a, b, &sum))
        return sum;
    return b > 0 ? std::numeric_limits<T>::max() : std::numeric_limits<T>::min();
}

/// False unless all of the text is one number that `into` can hold. A whole number may be given its base.
bool ReadNumber(std::string_view text, auto& into, std::same_as<int> auto... base)
{
    const auto [end, error] = std::from_chars(text.begin(), text.end(), into, base...);
    return error == std::errc() && end == text.end();
}

} // namespace engine
