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
    int guideSteps = 0; ///< Those that are claimed.
};

struct RaidRun {
    int level = 0;
    int waves = 0; ///< Those that are cleared in time.
    bool isWon = false;
    double seconds = 0;
};

struct DayOfPlay {
    std::map<std::string_view, double> income; ///< By the code of each currency, without the roulette's prizes.
    int spins = 0;
    bool hasFinishedEventPass = false;
    std::vector<RaidRun> raids;
};

struct FirstSpin {
    int day = 0;
    std::map<std::string_view, double> daysOfIncome; ///< What the greatest prize of each currency is worth then.
};

/// Days count from 1.
struct Career {
    std::optional<FirstSpin> FindFirstSpin(const Tables& tables) const;
    std::optional<int> LastDayOfEventPass() const;

    std::vector<Milestone> milestones; ///< Stage n is at place n - 1.
    std::vector<DayOfPlay> days;
};

/// Three sittings a day: of an hour on the first, of twenty minutes after it.
Career PlayCareer(const Tables& tables, int days, uint64_t seed);

} // namespace game::pace
