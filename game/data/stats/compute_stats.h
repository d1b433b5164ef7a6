#pragma once

#include "game/data/stats/combat_stats.h"

namespace game {

struct PlayerData;
struct Tables;

/// A content mode brings pages of its own; where it names none, the page of ordinary play counts.
struct StatPages {
    std::optional<int> job;
    std::optional<int> ability;
};

/// Folds every growth system of a player into combat stats. A record whose table row is missing adds nothing.
CombatStats ComputeStats(const PlayerData& player, const Tables& tables, StatPages pages = {});

/// His place in the week's raid ranking, which adds to his drops.
std::optional<int> WeeklyRank(const PlayerData& player);

/// The percent by which the dimensional inhibitor, with its artifacts and rings, multiplies all other attack.
double GetInhibitorAtk(const PlayerData& player, const Tables& tables);

/// The percent of attack speed that the hero is lent in the prologue.
float GetStoryHatAttackSpeed(const Tables& tables);

} // namespace game
