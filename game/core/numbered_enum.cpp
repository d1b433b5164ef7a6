/*
 * Finds a number's name by counting through the list as the language does: in "None = 0, Playing =
 * 100, Over", Over is 101.
 */
#include "game/core/numbered_enum.h"

#include "game/core/parse_number.h"

namespace game {

std::string NumberInWords(std::string_view numberedNames, int number)
{
    constexpr std::string_view Equals = " = ";
    int next = 0;
    for (const std::string_view entry : SplitNames(numberedNames)) {
        const size_t equals = entry.find(Equals);
        if (equals != entry.npos)
            next = *ParseNumber<int>(entry.substr(equals + Equals.size()));
        // Without an equals sign `equals` is `npos`, and `substr` takes the whole entry.
        if (next++ == number)
            return fmt::format("{} ({})", entry.substr(0, equals), number);
    }
    return std::to_string(number);
}

} // namespace game
