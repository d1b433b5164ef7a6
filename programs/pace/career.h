#pragma once

#include "game/data/tables/tables.h"

#include <chrono>

namespace game::pace {

/// The moment at which a stage's boss fell, and what the player had then.
struct Milestone {
    int stage = 0;
    std::chrono::duration<double> time; ///< Since the account was made, with the time away.
    double power = 0;
    int atkLevel = 0;
    std::string weapon;
    int weaponLevel = 0;
    int skills = 0;
};

/// Three sittings a day: of an hour on the first, of twenty minutes after it. Stage n is at place n - 1.
std::vector<Milestone> PlayCareer(const Tables& tables, int days, uint64_t seed);

} // namespace game::pace
