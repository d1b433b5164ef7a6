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
    double BossDamagePerSecond() const;
    /// Of a crowd that comes to the hero, as in a dungeon.
    double KillsIn(double seconds, double hp) const;
    double HitChance(double evasion) const;
    double SwingsIn(double seconds) const;
    double Power() const { return stats.PowerDmg(); }

    /// Each of these pays the gold, loot and book entries of its kills.
    void Hunt(double seconds);
    void StayAway(double seconds);
    void KillBoss();

private:
    void PayKills(double kills);

    ModelPlayer& player;
    const TableData::StageInfo& stage;
    CombatStats stats;
    double damagePerSecond; ///< Against one target that never evades.
};

} // namespace game::pace
