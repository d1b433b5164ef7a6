/*
 * Looks codes up in the stat maps, where an absent code gets the neutral value, 0 for a passive
 * and 1 for a skill's multiplier, and folds the stats into one combat power.
 */
#include "game/data/stats/combat_stats.h"

namespace game {

int CombatStats::GetPassiveSkill(std::string_view code) const
{
    const auto found = potentialDict.find(code);
    return found == potentialDict.end() ? 0 : found->second;
}

double CombatStats::GetSkillDamage(std::string_view code) const
{
    const auto found = skillDamageDict.find(code);
    return found == skillDamageDict.end() ? 1 : found->second;
}

double CombatStats::PowerDmg() const
{
    const auto passive = [this](std::string_view code) { return std::max<double>(GetPassiveSkill(code), 0); };
    // Weighs base attacks and skills equally: bonuses of 20 and 40 give 1.3.
    const auto meanOf = [](double baseBonus, double skillBonus) { return 1 + (baseBonus + skillBonus) * 0.01 * 0.5; };
    // The mean outcome of one roll: rate 50 with damage 100 gives 0.5 + 0.5 * 2 = 1.5.
    const auto expected = [](double rate, double damage) {
        return 1 - rate * 0.01 + rate * 0.01 * (1 + damage * 0.01);
    };

    const double passives = meanOf(passive(PassiveCode::AddAtkDmg), passive(PassiveCode::AddSkillDmg));
    const double attack = combineAtk * meanOf(addAtkDmg, skillAddDmg);
    return passives * attack * expected(criRate, criDmg) * expected(blessRate, blessDmg) * expected(soulRate, soulDmg) *
           (attackSpeed + 1);
}

} // namespace game
