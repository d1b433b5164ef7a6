/*
 * Describes each raisable stat as data: the name that records use, a pointer to the member, and a
 * rounding function. One constant per stat holds the usual form, and the lists below pick from
 * these, renaming or rounding anew where a system differs. A caller looks a record's name up with
 * `Find` in the list of its system and then calls `Add` or `Set` on the rule. A name outside that
 * list finds nothing, even if another system knows it.
 */
#pragma once

#include "game/data/stats/combat_stats.h"

#include <cmath>

/// Which stats each growth system can raise, by the name that its tables and records use.
namespace game::StatRules {

inline double AsItIs(double amount)
{
    return amount;
}

// Drops the precision that a float can't hold, though the result travels on as a double.
inline double Single(double amount)
{
    return static_cast<float>(amount);
}

// Towards zero: 2.9 becomes 2 and -2.9 becomes -2.
inline double Cut(double amount)
{
    return std::trunc(amount);
}

/// Halves go to the even neighbour.
inline double Nearest(double amount)
{
    // Follows the current rounding mode, by default to nearest even: 2.5 becomes 2 and 3.5 becomes
    // 4.
    return std::nearbyint(amount);
}

inline double TwoDecimals(double amount)
{
    // 1.234 becomes 123.4, then 123, then 1.23. Doubles from 1e16 up have no fraction left to
    // round, so they pass unchanged, as do infinities and NaN.
    return std::abs(amount) < 1e16 ? Nearest(amount * 100) / 100 : amount;
}

/// A stat, and how an amount is rounded on its way in. A whole-number stat then drops any fraction that is left.
struct Rule {
    // Only a view, so the text must outlive the rule, as the literals below do.
    std::string_view type;
    std::variant<double CombatStats::*, float CombatStats::*, int64_t CombatStats::*> stat;
    double (*round)(double) = AsItIs;

    // Both return a changed copy, so they can be chained in either order and leave the shared
    // constant alone.
    constexpr Rule Rounded(double (*how)(double)) const { return {type, stat, how}; }
    constexpr Rule Called(std::string_view name) const { return {name, stat, round}; }

    void Add(CombatStats& stats, double amount) const;
    void Set(CombatStats& stats, double amount) const;
};

// Points into the given list, or is null if no rule has that name.
const Rule* Find(std::span<const Rule> rules, std::string_view type);

constexpr Rule Atk{"atk", &CombatStats::atk};
constexpr Rule CriRate{"criRate", &CombatStats::criRate};
constexpr Rule BlessRate{"blessRate", &CombatStats::blessRate};
constexpr Rule SoulRate{"soulRate", &CombatStats::soulRate};
constexpr Rule CriDmg{"criDmg", &CombatStats::criDmg};
constexpr Rule BlessDmg{"blessDmg", &CombatStats::blessDmg};
constexpr Rule SoulDmg{"soulDmg", &CombatStats::soulDmg};
constexpr Rule AddAtkDmg{"addAtkDmg", &CombatStats::addAtkDmg};
constexpr Rule SkillAddDmg{"skillAddDmg", &CombatStats::skillAddDmg};
constexpr Rule PetDmg{"petDmg", &CombatStats::petAddAtkDmg};
constexpr Rule BossAddDmg{"bossAddDmg", &CombatStats::bossAddDmg};
constexpr Rule ExtraAddDmg{"extraAddDmg", &CombatStats::extraAddDmg};
constexpr Rule AttackSpeed{"attackSpeed", &CombatStats::attackSpeed};
constexpr Rule HitRate{"playerHit", &CombatStats::hitRate};
constexpr Rule AddHitRate{"addPlayerHit", &CombatStats::addHitRate};
constexpr Rule AtkShockRate{"debuffAtkRate_ElectricShock", &CombatStats::atkShockRate};
constexpr Rule SkillShockRate{"debuffskillRate_ElectricShock", &CombatStats::skillShockRate};
constexpr Rule Gold{"acheiveGold", &CombatStats::acheiveGold};
constexpr Rule ItemDrop{"acheiveItemDrop", &CombatStats::acheiveItemDrop};
constexpr Rule MajangDrop{"magicStoneRatio", &CombatStats::acheiveMajangDrop};
constexpr Rule WardRate{"wardRate", &CombatStats::wardRate};
constexpr Rule WardDmg{"wardDmg", &CombatStats::wardDmg};
// Rounds in every list that names it, whereas the other damage stats round only where a list says
// so.
constexpr Rule DeBuffDmg{"debuffDmg", &CombatStats::deBuffDmg, Nearest};

// clang-format off
constexpr Rule OfBaseSheet[] = {
    Atk, CriRate, BlessRate, SoulRate, CriDmg.Rounded(Nearest), BlessDmg.Rounded(Nearest), SoulDmg.Rounded(Nearest),
    AddAtkDmg.Rounded(Single), SkillAddDmg, BossAddDmg.Rounded(Single), ExtraAddDmg,
    AttackSpeed, HitRate, AddHitRate, AtkShockRate, SkillShockRate,
    Gold.Rounded(Single), ItemDrop, WardRate, WardDmg.Rounded(Nearest), DeBuffDmg,
};
constexpr Rule OfSystemOpening[] = {
    CriRate, BlessRate, SoulRate, CriDmg, BlessDmg, SoulDmg, BossAddDmg, ExtraAddDmg, Gold,
};
// The same stats go by other names here: "baseAddAtk" finds the rule that the base sheet calls
// "addAtkDmg".
constexpr Rule OfWornOrora[] = {
    AddAtkDmg.Called("baseAddAtk"), SkillAddDmg.Called("skillAddAtk"), BossAddDmg, ExtraAddDmg,
};
constexpr Rule OfJob[] = {
    AddAtkDmg.Called("basicDmg"), SkillAddDmg.Called("skillDmg"),
    Gold.Called("goldRatio").Rounded(TwoDecimals), ItemDrop.Called("equipRatio").Rounded(TwoDecimals),
};
constexpr Rule OfAbility[] = {
    AddAtkDmg.Called("basicDmg"), SkillAddDmg.Called("skillDmg"), BossAddDmg, ExtraAddDmg, CriDmg,
};
// Attack speed isn't among these; `GetArtifactAtkSpeed` in growth.cpp sums it separately.
constexpr Rule OfArtifact[] = {
    CriRate, BlessRate, SoulRate, CriDmg, BlessDmg, SoulDmg, AddAtkDmg, SkillAddDmg, PetDmg, MajangDrop,
};
constexpr Rule OfRingOption[] = {
    SoulDmg, AddAtkDmg, SkillAddDmg, AtkShockRate, SkillShockRate, WardRate, WardDmg, DeBuffDmg,
};
constexpr Rule OfRingSubOption[] = {CriDmg, BlessDmg, SoulDmg, PetDmg, WardDmg, DeBuffDmg};
// Each title's hit rate is cut before it is added, so two of 1.5 give 2, not 3.
constexpr Rule OfTitle[] = {CriDmg, BlessDmg, SoulDmg, AddHitRate.Rounded(Cut)};
// clang-format on

} // namespace game::StatRules
