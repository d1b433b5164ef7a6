#pragma once

#include "game/data/records.h"

namespace game {

/// The percent of attack that an entry of the monster book gives. Its first level, which the first kill brings, gives
/// none.
inline int64_t BookAtk(const GameData::Book& entry)
{
    constexpr int64_t AtkPerLevel = 200;
    return (std::max(entry.level, 1) - 1) * AtkPerLevel;
}

inline double BookAtk(const OwnedList<GameData::Book>& book)
{
    double sum = 0;
    for (const GameData::Book& entry : book)
        sum += BookAtk(entry);
    return sum;
}

} // namespace game
