#pragma once

#include "game/core/parse_number.h"

#include <map>
#include <string>

/// Reads a command line of pairs, such as "--seed 3 --player FILE". False if it holds anything else.
inline bool ReadOptions(int argc, char** argv, const std::map<std::string_view, int*>& numbers,
                        const std::map<std::string_view, std::string*>& texts)
{
    for (int place = 1; place + 1 < argc; place += 2) {
        const std::string_view name = argv[place], value = argv[place + 1];
        if (const auto number = game::ParseNumber<int>(value); number && numbers.contains(name))
            *numbers.at(name) = *number;
        else if (texts.contains(name))
            *texts.at(name) = value;
        else
            return false;
    }
    return argc % 2 == 1;
}
