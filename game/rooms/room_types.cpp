/*
 * Numbers are read through the text, so a missing key becomes empty text and then 0.
 */
#include "game/rooms/room_types.h"

#include "game/core/parse_number.h"

namespace game {

std::string Properties::Text(const std::string& key) const
{
    return Has(key) ? values.at(key) : std::string();
}

int Properties::Number(const std::string& key) const
{
    return ParseNumber<int>(Text(key)).value_or(0);
}

} // namespace game
