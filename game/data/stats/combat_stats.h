#pragma once

#include "game/game.h"

namespace game {

/// What scales a double by a percentage. It is the single-precision 0.01, so 50 % of 100 is a hair under 50.
constexpr double Percent = 0.01f;

/// What an opened potential gives.
namespace PassiveCode {
constexpr std::string_view AddBossDmg = "add_boss_dmg";
constexpr std::string_view AddHitCount = "add_hit_count";
constexpr std::string_view AddAtkSpeed = "add_atk_speed";
constexpr std::string_view AddAtkDmg = "add_atk_dmg";
constexpr std::string_view AddSkillDmg = "add_skill_dmg";
} // namespace PassiveCode

/// All that a player has grown, folded into the numbers that a fight needs. Rates and bonuses are in percent points.
struct CombatStats {
    double atk = 0;        ///< Flat, before any bonus.
    double combineAtk = 0; ///< With every attack bonus: where all damage starts from.

    // A hit that is critical may also be blessed, and one that is blessed may also strike the soul.
    double criRate = 0;
    double blessRate = 0;
    double soulRate = 0;
    int64_t criDmg = 0;
    int64_t blessDmg = 0;
    int64_t soulDmg = 0;

    double ororaAtk = 0;
    double addAtkDmg = 0; ///< Of base attacks.
    double skillAddDmg = 0;
    double petAddAtkDmg = 0;
    double bossAddDmg = 0;
    double extraAddDmg = 0; ///< Against all but bosses.

    float attackSpeed = 0;     ///< A multiplier.
    float buffAttackSpeed = 0; ///< Takes its place while the speed skill runs.
    float hitRate = 0;         ///< Points against a monster's evasion, together with `addHitRate`.
    float addHitRate = 0;
    float atkShockRate = 0; ///< That a base attack stuns.
    float skillShockRate = 0;

    double acheiveGold = 0;
    double acheiveItemDrop = 0;
    double acheiveMajangDrop = 0;

    // Shown to the player, but part of no damage.
    double wardRate = 0;
    int64_t wardDmg = 0;
    int64_t deBuffDmg = 0;

    std::map<std::string, int, std::less<>> potentialDict;
    std::map<std::string, double, std::less<>> skillDamageDict;

    /// The value of a passive; 0 while its potential is shut.
    int GetPassiveSkill(std::string_view code) const;
    /// The multiplier of a learnt skill; 1 for any other.
    double GetSkillDamage(std::string_view code) const;

    // What each roll multiplies a hit by.
    double GetCriDmg() const { return 1 + criDmg * 0.01f; }
    double GetBlessDmg() const { return 1 + blessDmg * 0.01f; }
    double GetSoulDmg() const { return 1 + soulDmg * 0.01f; }
    double GetWardDmg() const { return 1 + wardDmg * 0.01f; }

    /// Combat power, for screens and entry checks. It flatters: it counts the three rolls as independent.
    double PowerDmg() const;
};

} // namespace game
