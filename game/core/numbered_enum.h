#pragma once

#include "game/game.h"

/// An enum class whose names can be asked for, like `NAMED_ENUM`, but with gaps between its numbers.
#define NUMBERED_ENUM(Enum, ...)                                                                                       \
    enum class Enum { __VA_ARGS__ };                                                                                   \
    constexpr std::string_view NumberedNames(Enum)                                                                     \
    {                                                                                                                  \
        return #__VA_ARGS__;                                                                                           \
    }

namespace game {

/// From such a list as "None = 0, Playing = 100, Over". The number alone if it has no name.
std::string NumberInWords(std::string_view numberedNames, int number);

/// "Playing (100)"
template <class Enum>
std::string InWords(Enum value)
{
    return NumberInWords(NumberedNames(value), static_cast<int>(value));
}

} // namespace game
