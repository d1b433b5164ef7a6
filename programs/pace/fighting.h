#pragma once

#include "programs/pace/model_player.h"
#include "programs/pace/strength.h"

namespace game::pace {

/// How the player, as grown so far, fares on the stage they stand on.
class Prospects {
public:
    explicit Prospects(ModelPlayer& player);

    double BossSeconds() const;
    double BossDamagePerSecond() const { return strength.AgainstBoss(); }
    /// Of a crowd that comes to the hero, as in a dungeon.
    double KillsIn(double seconds, double hp) const;
    double HitChance(double evasion) const;
    double SwingsIn(double seconds) const;

    /// What the sleep screen does: the stage's kills a minute become its record.
    void SetRecord();

    /// Each of these pays the gold, loot and book entries of its kills.
    void Hunt(double seconds);
    void StayAway(double seconds);
    void KillBoss();

private:
    double KillsAMinute() const;
    double GoldOfKill() const;
    void PayKills(System system, double kills);

    ModelPlayer& player;
    const TableData::StageInfo& stage;
    Strength strength;
    const CombatStats& stats = strength.stats;
};

} // namespace game::pace
