#pragma once

#include "game/data/stats/combat_stats.h"
#include "programs/pace/model_player.h"

namespace game::pace {

constexpr double BossTimeLimit = 20;

/// How the player, as grown so far, fares on the stage they stand on.
class Prospects {
public:
    explicit Prospects(ModelPlayer& player);

    double BossSeconds() const;
    double Power() const { return stats.PowerDmg(); }

    /// Each of these pays the gold, loot and book entries of its kills.
    void Hunt(double seconds);
    void StayAway(double seconds);
    void KillBoss();

private:
    void PayKills(int kills);

    ModelPlayer& player;
    const TableData::StageInfo& stage;
    CombatStats stats;
    double damagePerSecond; ///< Against one target, with its evasion.
};

} // namespace game::pace
