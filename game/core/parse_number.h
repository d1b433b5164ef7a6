#pragma once

#include "game/core/plain_text.h"

#include <charconv>
#include <cmath>

namespace game {

/// The finite decimal number that is the whole of `text`, if `T` can hold it. Blanks around it and a sign are fine.
template <class T>
std::optional<T> ParseNumber(std::string_view text)
{
    text = GameUtil::Trim(text);
    if (text.starts_with('+') && !text.starts_with("+-"))
        text.remove_prefix(1);

    T number{};
    const auto [end, error] = std::from_chars(text.begin(), text.end(), number);
    if (error != std::errc() || end != text.end() || !std::isfinite(number))
        return std::nullopt;
    return number;
}

} // namespace game
