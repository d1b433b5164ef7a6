#pragma once

#include "programs/first_day/hands.h"

/// Where the game sends a new player, and what he does there.
namespace first_day {

using Habit = void (*)(Hands&);
/// Captions, as `Hands::Go` takes them.
using Way = std::vector<std::string>;

/// What the missions ask for, after the colon.
extern const std::map<std::string_view, Habit> Deeds;

struct Dot {
    std::string_view name;
    Way way;
    Habit habit;
    bool isEverLit = false; ///< By the gold that keeps coming in.
};

extern const std::vector<Dot> Dots;

/// What no dot points to is tried once a sitting, from the stage on at which the game stops turning it down.
struct Pastime {
    int stage;
    Way way;
    Habit habit;
};

extern const std::vector<Pastime> Pastimes;

} // namespace first_day
