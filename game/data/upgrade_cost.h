#pragma once

#include "game/data/records.h"

namespace game {

struct Tables;

/// Whether the stat is one of the three chances, which are full at 50 percent.
bool IsRateStat(std::string_view code);
/// What a stat is worth at a level; 0 at a level that it doesn't have.
double GetStatValue(const Tables& tables, std::string_view code, int64_t level);

/// The gold that raises a stat by so many levels; 0 if it cannot be raised that far.
double GetUpgradeCost(const Tables& tables, const GameData::Status& stat, int addLevel);

/// Whether a stat is worth pointing the player to: it is unlocked, and its next level is neither missing nor the one
/// that fills a rate.
bool IsWorthUpgrading(const Tables& tables, const GameData::Status& stat);

/// What the player has chosen on the stats page, which its red dot needs too: `Service<UpgradeChoice>()`.
struct UpgradeChoice {
    int upgradeType = 0; ///< The levels that one press buys.
};

} // namespace game
