#include "game/data/stats/damage.h"

#include "game/core/constants.h"
#include "game/data/stats/skill_values.h"

namespace game {
namespace {

constexpr double StoryRate = 50;
constexpr Hit StoryHits[] = {
    {999'998'016, AttackType::Basic},
    {9'999'997'952, AttackType::Critical},
    {99'999'997'952, AttackType::Penetrate},
    {999'999'995'904, AttackType::SoulAtk},
};

/// Each roll is made only when the one before it has succeeded.
Hit Rolled(double damage, const Striker& striker)
{
    const CombatStats& stats = striker.stats;
    if (!RollChance(stats.criRate, striker.random))
        return {damage};

    AttackType type = AttackType::Critical;
    double multiplier = stats.GetCriDmg();
    if (RollChance(stats.blessRate, striker.random)) {
        type = AttackType::Penetrate;
        multiplier *= stats.GetBlessDmg();
        if (RollChance(stats.soulRate, striker.random)) {
            type = AttackType::SoulAtk;
            multiplier *= stats.GetSoulDmg();
        }
    }
    return {std::max(multiplier, 1.0) * damage, type};
}

std::optional<SkillAtLevel> SkillOf(const Striker& striker, std::string_view code)
{
    return SkillAtLevel::Find(striker.player, striker.tables, code);
}

/// A hit of the hero with the bonus against its target, the rule of its skill, and the buffs that the pet lacks.
Hit HeroStrike(const Striker& striker, const Strike& strike)
{
    const CombatStats& stats = striker.stats;
    Hit hit = GetDamage(striker, strike.skillCode, strike.hitCount);
    hit.damage *= std::max(1 + (strike.isBoss ? stats.bossAddDmg : stats.extraAddDmg) * Percent, 1.0);

    if (strike.skillCode == SkillCode::FireBeam) {
        const auto skill = SkillOf(striker, SkillCode::FireBeam);
        if (skill && strike.currentHp / strike.maxHp * 100 < skill->row.skillValue2)
            hit.damage += strike.maxHp * (skill->row.skillValue2 * 0.01f);
    } else if (strike.skillCode == SkillCode::Clipping) {
        // On top of the bonus for each target that `GetDamage` has already given.
        if (const auto skill = SkillOf(striker, SkillCode::Clipping))
            hit.damage *= static_cast<double>(strike.hitCount) * (1 + skill->Value2WithGrowth1() * 0.01f);
    }

    if (strike.isHelperAttack)
        hit.damage *= stats.GetSkillDamage(SkillCode::ShadowAlter);
    if (strike.isActiveAtkSpeedUp && strike.skillCode == SkillCode::BaseAttack)
        hit.damage *= stats.GetSkillDamage(SkillCode::Speed);
    return hit;
}

} // namespace

bool RollChance(double rate, GameRandom& random)
{
    return random.Range(1.0f, 100.0f) <= rate;
}

Hit TotalAtk(const Striker& striker, Attacker attacker)
{
    const CombatStats& stats = striker.stats;
    double damage = stats.combineAtk;
    if (attacker == Attacker::Player) {
        damage *= 1 + stats.addAtkDmg * Percent;
        damage *= 1 + stats.GetPassiveSkill(PassiveCode::AddAtkDmg) * 0.01f;
    }
    Hit hit = Rolled(damage, striker);
    hit.attacker = attacker;
    return hit;
}

Hit GetDamage(const Striker& striker, std::string_view skillCode, int targetCount)
{
    if (skillCode == SkillCode::BaseAttack)
        return TotalAtk(striker, Attacker::Player);

    const CombatStats& stats = striker.stats;
    double damage = stats.combineAtk;
    damage *= 1 + std::max(stats.GetPassiveSkill(PassiveCode::AddSkillDmg), 0) * 0.01f;
    damage *= 1 + stats.skillAddDmg * Percent;
    damage *= stats.GetSkillDamage(skillCode);

    Hit hit = Rolled(damage, striker);
    if (skillCode == SkillCode::Clipping)
        if (const auto skill = SkillOf(striker, skillCode))
            hit.damage *= 1 + skill->Value2WithGrowth1() * targetCount * 0.01f;
    return hit;
}

double GetPetSkillDamage(const Striker& striker, std::string_view skillCode)
{
    const std::optional<float> value = PetSkillValue(striker.player, striker.tables, skillCode);
    return value ? *value * 0.01f : 1;
}

Hit GetPetDamage(const Striker& striker, std::string_view skillCode)
{
    Hit hit = TotalAtk(striker, Attacker::Pet);
    hit.damage *= (1 + striker.stats.petAddAtkDmg * Percent) * GetPetSkillDamage(striker, skillCode);
    return hit;
}

Hit GetStoryDamage(GameRandom& random)
{
    size_t successes = 0;
    while (successes + 1 < std::size(StoryHits) && RollChance(StoryRate, random))
        ++successes;
    return StoryHits[successes];
}

Hit GameUtil::GetFinalDamage(const Striker& striker, const Strike& strike)
{
    Hit hit = IsPetSkill(strike.skillCode) ? GetPetDamage(striker, strike.skillCode) : HeroStrike(striker, strike);

    if (strike.isLinoleumDebuff)
        if (const auto skill = SkillOf(striker, SkillCode::Linoleum))
            hit.damage *= 1 + skill->Growth2() * 0.01f;
    if (strike.skillCode == SkillCode::Draclaw)
        if (const auto skill = SkillOf(striker, SkillCode::Draclaw))
            hit.damage *= skill->Value2() * 0.01f; // A share, not a bonus: 50 halves the hit.
    if (strike.skillCode == SkillCode::XLunge)
        if (const auto skill = SkillOf(striker, SkillCode::XLunge))
            hit.damage *= 1 + skill->Value2() * Percent;
    if (strike.isAtkBuff)
        hit.damage *= striker.stats.GetSkillDamage(SkillCode::SwordBless);

    hit.damage = std::max(1.0, hit.damage);
    return hit;
}

} // namespace game
