#pragma once

#include "programs/pace/career.h"

// What a whole career says about the tables.
namespace game::pace {

/// A system at its best.
struct Worth {
    /// Of one that strengthens: how many times less a boss would be dealt without it, at that stage.
    double factor = 1;
    int stage = 0;
    bool outweighsTheOthers = false; ///< At some stage it does more than all of them together.

    /// Its greatest share in the income of any goods, in the first hour or in a week.
    double share = 0;
    std::string_view goods;
};

std::array<Worth, SystemCount> WorthOfSystems(const Career& career, const Tables& tables);
Ledger LedgerOf(std::span<const DayOfPlay> days);

struct Finding {
    bool meetsTheGoal = false;
    std::string text;
};

/// One finding for each goal of the pace.
std::vector<Finding> Judge(const Career& career, const Tables& tables);

} // namespace game::pace
