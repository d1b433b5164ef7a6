/*
 * Turns a striker's stats and one strike into a rolled hit. `GetDamage` and `GetPetDamage` give
 * the rolled base, `StrikeOn` adds what depends on the target and the buffs, and `RollMonsterHit`
 * wraps this in evasion, stuns, marks and dungeon rules, while `GetFinalDamage` works without
 * those. `RollCartHit` has a shorter chain of its own. `Finished` comes last in all three, as its
 * floor must hold for the final product. The rolls share one random source, so moving a roll
 * changes the numbers that later ones get.
 */
#include "game/data/stats/damage.h"

#include "game/core/constants.h"
#include "game/data/stats/monster_damage.h"
#include "game/data/stats/skill_values.h"

namespace game {
namespace {

constexpr double StoryRate = 50;
// Ordered by the number of successful rolls, which `GetStoryDamage` uses as the index.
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
        // The multipliers compound: 100 critical and 50 blessed damage give 2 * 1.5 = 3.
        multiplier *= stats.GetBlessDmg();
        if (RollChance(stats.soulRate, striker.random)) {
            type = AttackType::SoulAtk;
            multiplier *= stats.GetSoulDmg();
        }
    }
    // Negative bonuses cannot make a critical hit weaker than a plain one.
    return {std::max(multiplier, 1.0) * damage, type};
}

std::optional<SkillAtLevel> SkillOf(const Striker& striker, std::string_view code)
{
    return SkillAtLevel::Find(striker.player, striker.tables, code);
}

/// A hit with the bonus against its target and the buffs that the pet lacks, and with the frost's mark.
/// `skillFactor` is what the hero's skill gains against this kind of target.
Hit StrikeOn(const Striker& striker, const Strike& strike, double skillFactor)
{
    const CombatStats& stats = striker.stats;
    const bool isPet = GameUtil::IsPetSkill(strike.skillCode);
    // Both calls have already rolled for a critical hit, so what follows scales the outcome and
    // leaves its type alone.
    Hit hit = isPet ? GetPetDamage(striker, strike.skillCode) : GetDamage(striker, strike.skillCode, strike.hitCount);
    if (!isPet) {
        hit.damage *= std::max(1 + (strike.isBoss ? stats.bossAddDmg : stats.extraAddDmg) * Percent, 1.0);
        hit.damage *= skillFactor;
        if (strike.skillCode == SkillCode::FireBeam) {
            const auto skill = SkillOf(striker, SkillCode::FireBeam);
            // One value is both the threshold and the share: at 10, a target with 90 of 1000
            // health is below 10 % and takes 100 more. It is added after the target's bonus and
            // `skillFactor`, so neither scales it, but the multipliers below do.
            if (skill && strike.currentHp / strike.maxHp * 100 < skill->row.skillValue2)
                hit.damage += strike.maxHp * (skill->row.skillValue2 * 0.01f);
        }
        if (strike.isHelperAttack)
            hit.damage *= stats.GetSkillDamage(SkillCode::ShadowAlter);
        if (strike.isActiveAtkSpeedUp && strike.skillCode == SkillCode::BaseAttack)
            hit.damage *= stats.GetSkillDamage(SkillCode::Speed);
    }

    // Outside the block above, so the mark strengthens the pet's hits too.
    if (strike.isLinoleumDebuff)
        if (const auto skill = SkillOf(striker, SkillCode::Linoleum))
            hit.damage *= 1 + skill->Growth2() * 0.01f;
    return hit;
}

/// The last steps of every hit: the blessed sword, and never less than 1.
double Finished(double damage, const Striker& striker, const Strike& strike)
{
    return std::max(1.0, strike.isAtkBuff ? damage * striker.stats.GetSkillDamage(SkillCode::SwordBless) : damage);
}

bool IsHit(const Striker& striker, float evasion)
{
    const float hitRate = striker.stats.hitRate + striker.stats.addHitRate;
    // A hit rate of 90 against an evasion of 30 lands 75 % of the time. If the sum is 0 or less
    // the strike misses, which also keeps the division from a zero divisor.
    return hitRate + evasion > 0 && striker.random.Range(0.0f, 100.0f) <= 100 * (hitRate / (hitRate + evasion));
}

bool RollStun(const Striker& striker, std::string_view code)
{
    // Worked out before the general roll and kept, so that a success of one never skips the other
    // and shifts the random numbers that follow.
    const bool bySkill = RollSkillStun(striker, code);
    const float rate = code == SkillCode::BaseAttack ? striker.stats.atkShockRate : striker.stats.skillShockRate;
    return RollChance(rate, striker.random) || bySkill;
}

} // namespace

bool RollChance(double rate, GameRandom& random)
{
    // The draw starts at 1, so a rate of 0 never succeeds, and one of 100 or more always does.
    return random.Range(1.0f, 100.0f) <= rate;
}

Hit TotalAtk(const Striker& striker, Attacker attacker)
{
    const CombatStats& stats = striker.stats;
    double damage = stats.combineAtk;
    // A pet starts from the same combined attack but without the hero's bonuses to base attacks.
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
    // Base attacks leave here, so neither the skill bonuses nor `targetCount` touch them.
    if (skillCode == SkillCode::BaseAttack)
        return TotalAtk(striker, Attacker::Player);

    const CombatStats& stats = striker.stats;
    double damage = stats.combineAtk;
    // A negative passive counts as 0 and cannot weaken a skill.
    damage *= 1 + std::max(stats.GetPassiveSkill(PassiveCode::AddSkillDmg), 0) * 0.01f;
    damage *= 1 + stats.skillAddDmg * Percent;
    damage *= stats.GetSkillDamage(skillCode);

    Hit hit = Rolled(damage, striker);
    if (skillCode == SkillCode::Clipping)
        if (const auto skill = SkillOf(striker, skillCode))
            hit.damage *= 1 + skill->Value2WithGrowth1() * targetCount * 0.01f;
    // For clipping, a value of 5 on 4 targets has raised the hit by 20 %.
    return hit;
}

double GetPetSkillDamage(const Striker& striker, std::string_view skillCode)
{
    const std::optional<float> value = PetSkillValue(striker.player, striker.tables, skillCode);
    // The value is the whole multiplier, not a bonus: 150 gives 1.5. A pet skill without a value
    // leaves the hit as it is.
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
    // Stops at the first failure, or at the last entry, so the index stays within the list.
    while (successes + 1 < std::size(StoryHits) && RollChance(StoryRate, random))
        ++successes;
    return StoryHits[successes];
}

Hit GameUtil::GetFinalDamage(const Striker& striker, const Strike& strike)
{
    // On top of the bonus for each target that `GetDamage` gives.
    const auto clipping = strike.skillCode == SkillCode::Clipping ? SkillOf(striker, strike.skillCode) : std::nullopt;
    // The count multiplies the hit directly: 4 hits with a value of 5 give 4 * 1.05 = 4.2, and
    // with the 1.2 from `GetDamage` 5.04 in all.
    const double factor =
        clipping ? static_cast<double>(strike.hitCount) * (1 + clipping->Value2WithGrowth1() * 0.01f) : 1;

    Hit hit = StrikeOn(striker, strike, factor);
    if (strike.skillCode == SkillCode::Draclaw)
        if (const auto skill = SkillOf(striker, SkillCode::Draclaw))
            hit.damage *= skill->Value2() * 0.01f; // A share, not a bonus: 50 halves the hit.
    if (strike.skillCode == SkillCode::XLunge)
        if (const auto skill = SkillOf(striker, SkillCode::XLunge))
            hit.damage *= 1 + skill->Value2() * Percent;
    hit.damage = Finished(hit.damage, striker, strike);
    return hit;
}

bool RollSkillStun(const Striker& striker, std::string_view skillCode)
{
    // Lightning always stuns, and skills other than these three never do. The two that roll need a
    // record of the skill, or there is no stun.
    if (skillCode != SkillCode::Lunge && skillCode != SkillCode::SparkStun)
        return skillCode == SkillCode::Lightning;
    const auto skill = SkillOf(striker, skillCode);
    return skill && RollChance(skill->Value1(), striker.random);
}

Hit RollCartHit(const Striker& striker, const Strike& strike, bool isXlungeDebuff)
{
    Hit hit = GetDamage(striker, strike.skillCode, strike.hitCount);
    // A cart takes the bonus against ordinary monsters even if the strike is marked as one on a
    // boss.
    hit.damage *= std::max(1 + striker.stats.extraAddDmg * Percent, 1.0);
    if (const auto skill = isXlungeDebuff ? SkillOf(striker, SkillCode::XLunge) : std::nullopt)
        hit.damage *= 1 + skill->Value2() * 0.01f;
    if (strike.isHelperAttack)
        hit.damage *= striker.stats.GetSkillDamage(SkillCode::ShadowAlter);
    if (strike.isAggro)
        hit.damage *= striker.stats.GetSkillDamage(SkillCode::Linoleum);
    hit.damage = Finished(hit.damage, striker, strike);
    return hit;
}

std::optional<MonsterHit> RollMonsterHit(const Striker& striker, const Strike& strike, const MonsterGuard& guard)
{
    // Comes before evasion and the dungeon rules, so a story hit never misses, ignores the
    // striker's stats and never stuns.
    if (guard.rules.isStory) {
        const Hit mighty = GetStoryDamage(striker.random);
        return MonsterHit{mighty.type, mighty.damage, mighty.damage};
    }
    if (!IsHit(striker, guard.evasion))
        return std::nullopt;

    const std::string_view code = strike.skillCode;
    // Boom gains its extra only against a target that is already stunned.
    const auto boom = code == SkillCode::Boom && guard.isShock ? SkillOf(striker, code) : std::nullopt;
    Hit hit = StrikeOn(striker, strike, boom ? 1 + boom->Value2WithGrowth1() * 0.01f : 1);
    // For a pet the roll is not even made, so it draws no random number.
    const bool stuns = hit.attacker == Attacker::Player && RollStun(striker, code);

    // A mark works from the very hit that sets it: striking with the skill counts like a mark
    // already there, but not twice. Both marks multiply, so values of 50 and 20 give 1.5 * 1.2 =
    // 1.8.
    for (const auto& [mark, isMarked] :
         {std::pair{SkillCode::Draclaw, guard.isDraclawDebuff}, std::pair{SkillCode::XLunge, guard.isXlungeDebuff}})
        if (const auto skill = isMarked || code == mark ? SkillOf(striker, mark) : std::nullopt)
            hit.damage *= 1 + skill->Value2() * 0.01f;

    const HitRules& rules = guard.rules;
    const bool isBaseAttack = code == SkillCode::BaseAttack;
    // Pet hits are banned together with base attacks, and also together with skills unless they
    // carry the base attack's code.
    const bool isBanned = (rules.isBasicAttackBanTypeDungeon && (isBaseAttack || hit.attacker == Attacker::Pet)) ||
                          (rules.isSkillBanTypeDungeon && !isBaseAttack);
    // The timed boss goes before a ban, and its 0 bypasses the floor of 1 in `Finished`.
    const double damage = rules.isForceTimeBoss ? 0 : isBanned ? 1 : Finished(hit.damage, striker, strike);
    // In a hit type dungeon the third value is 1 for each hit that lands, however large the damage
    // beside it.
    return MonsterHit{hit.type, damage, rules.isHitTypeDungeon ? 1 : damage, stuns};
}

} // namespace game
