#pragma once

#include "game/data/tables/tables.h"
#include "programs/pace/ledger.h"

#include <chrono>

namespace game::pace {

using Days = std::chrono::duration<double, std::chrono::days::period>;

/// The moment at which a stage's boss fell or a step of the guide was claimed.
struct Milestone {
    int stage = 0; ///< The last that is passed.
    Days time;     ///< Since the account was made, with the time away.
    int64_t experience = 0;
};

struct RaidRun {
    int level = 0;
    int waves = 0; ///< Those that are cleared in time.
    bool isWon = false;
    double seconds = 0;
};

struct DayOfPlay {
    Ledger ledger;
    int spins = 0;
    bool hasFinishedEventPass = false;
    std::vector<RaidRun> raids;
};

struct Career {
    std::vector<Milestone> stages; ///< Stage n is at place n - 1, and so it is with the steps.
    std::vector<Milestone> guideSteps;
    std::vector<DayOfPlay> days;
    Ledger firstHour;
    PlayerData newAccount;
    std::map<int, PlayerData> players; ///< On passing every fifth stage.
};

struct Plan {
    int days = 400;
    int lastStage = INT_MAX; ///< The career ends sooner with this stage, or with the last of the game.
    int seed = 1;
    std::optional<System> leftOut;
};

/// Three sittings a day: of an hour on the first, of twenty minutes after it.
Career PlayCareer(const Tables& tables, const Plan& plan);

} // namespace game::pace
