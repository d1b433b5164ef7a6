#pragma once

#include "game/data/stats/combat_stats.h"
#include "programs/pace/ledger.h"

namespace game::pace {

constexpr double SwingSeconds = 0.45;

struct SkillGain {
    double damagePerSecond;
    std::string_view code;
};

/// What a hero deals on average, with the pet and the best skills and buffs, each cast whenever it is ready.
struct Strength {
    Strength(const PlayerData& player, const Tables& tables);

    /// In a second, to one target that never evades.
    double AgainstBoss() const { return damagePerSecond * (1 + stats.bossAddDmg * Percent); }
    double AgainstMonster() const { return damagePerSecond * (1 + stats.extraAddDmg * Percent); }

    CombatStats stats;
    std::vector<SkillGain> slotted;
    double damagePerSecond = 0;
};

constexpr bool Strengthens(System system)
{
    return system <= System::Artifacts;
}

/// Takes back all that was grown in a system that strengthens.
void Undo(System system, PlayerData& player, const PlayerData& newAccount);

} // namespace game::pace
