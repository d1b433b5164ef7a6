/*
 * Estimates a hero's mean damage per second from the player's data alone. The constructor works
 * out the swings and the pet first, then what each owned skill adds to them, then what buffs add
 * to that sum, and last applies the mean of the critical rolls. Each stage is measured against the
 * one before, so their order matters. Undo sets one system back to a new account's state, so that
 * a second Strength can show what it was worth.
 */
#include "programs/pace/strength.h"

#include "game/battle/skill_book.h"
#include "game/core/constants.h"
#include "game/data/stats/compute_stats.h"
#include "game/data/stats/damage.h"
#include "game/data/stats/skill_values.h"
#include "game/data/tables/tables.h"

#include <numeric>

namespace game::pace {
namespace {

// As the pet fires them.
constexpr std::pair<std::string_view, int> ShotsOfPetSkills[] = {
    {PetSkillCode::Arrow, 1}, {PetSkillCode::Laser, 1}, {PetSkillCode::Missile, 10}};

// Bless counts only within a critical hit and soul only within a bless, so the means are taken
// from the inside out. A rate of 1 is no chance and 100 is certainty: 50.5 with a multiplier of 3
// gives 0.5 + 0.5 * 3 = 2.
double MeanRollMultiplier(const CombatStats& stats)
{
    const auto mean = [](double rate, double multiplier) {
        const double chance = std::clamp((rate - 1) / 99, 0.0, 1.0);
        return 1 - chance + chance * multiplier;
    };
    const double soul = mean(stats.soulRate, stats.GetSoulDmg());
    const double bless = mean(stats.blessRate, stats.GetBlessDmg() * soul);
    return mean(stats.criRate, stats.GetCriDmg() * bless);
}

/// As many as there are slots, and always the round attack. Tells what they gain together.
double KeepTheBest(std::vector<SkillGain>& skills)
{
    // The list itself is sorted and cut, so a caller that still needs its order must pass a copy.
    std::ranges::sort(skills, std::greater(), [](const SkillGain& skill) {
        return std::pair(skill.code == SkillCode::RoundAttack, skill.damagePerSecond);
    });
    skills.resize(std::min<size_t>(skills.size(), SkillSlotCount));
    return std::transform_reduce(skills.begin(), skills.end(), 0.0, std::plus(),
                                 std::mem_fn(&SkillGain::damagePerSecond));
}

double PetDamageOfASwing(const Striker& striker)
{
    // Shots are spread over the skill's count: with a count of 20, the missile's 10 shots add half
    // a shot's damage to each swing.
    double damage = 0;
    for (const auto& [code, shots] : ShotsOfPetSkills)
        if (striker.player.petSkillList.Find(code)->use)
            damage += GetPetDamage(striker, code).damage * shots / striker.tables.petSkillInfoData.Find(code)->count;
    return damage;
}

/// The damage that a skill's buff or mark adds in a second while it lasts.
double GainWhileItLasts(const SkillAtLevel& skill, const CombatStats& stats, double swings, double all)
{
    // Speed scales the swings alone, the others all damage. A factor of 1.3 adds 0.3 of it for
    // SwordBless but 1.3 for ShadowAlter.
    const std::string& code = skill.row.code;
    const double factor = stats.GetSkillDamage(code);
    return code == SkillCode::Speed         ? swings * (factor * stats.buffAttackSpeed / stats.attackSpeed - 1)
           : code == SkillCode::SwordBless  ? all * (factor - 1)
           : code == SkillCode::ShadowAlter ? all * factor
           : code == SkillCode::Linoleum    ? all * skill.Growth2() * Percent
           : code == SkillCode::Draclaw || code == SkillCode::XLunge ? all * skill.Value2() * Percent
                                                                     : 0;
}

// Jobs and titles share one list: the slots with a category are the titles', those without are the
// jobs'.
void UndoSlots(PlayerData& player, bool ofTitles)
{
    for (GameData::JobStatus& slot : player.jobStatusList)
        if (slot.category.empty() != ofTitles)
            slot.value = 0;
}

} // namespace

Strength::Strength(const PlayerData& player, const Tables& tables) : stats(ComputeStats(player, tables))
{
    // Critical hits are left out here because their mean is multiplied in at the end; otherwise
    // they would count twice.
    CombatStats unrolled = stats;
    unrolled.criRate = 0;
    GameRandom unused(0);
    const Striker striker{unrolled, player, tables, unused};

    const double swingsASecond = stats.attackSpeed / SwingSeconds;
    const double swings = GetDamage(striker, SkillCode::BaseAttack, 1).damage * swingsASecond;
    const double unskilled = swings + PetDamageOfASwing(striker) * swingsASecond;

    // The round attack makes all other skills ready again.
    const bool resets = player.skillList.Find(SkillCode::RoundAttack)->own;
    // Without the round attack the infinite limit leaves each cooldown as it is. With one every 40
    // seconds, a cooldown of 60 counts as 40.
    const double longestCooldown =
        resets ? tables.skillInfoData.GetSkillData(SkillCode::RoundAttack)->skillCoolTime : HUGE_VAL;
    const auto cooldownOf = [&](const SkillAtLevel& skill) {
        return std::min<double>(skill.row.skillCoolTime, longestCooldown);
    };

    std::vector<SkillAtLevel> skills;
    for (const GameData::Skill& record : player.skillList) {
        if (!record.own || record.code == SkillCode::Move)
            continue;
        const SkillAtLevel& skill = skills.emplace_back(*tables.skillInfoData.GetSkillData(record.code), record.level);
        const double dealt =
            skill.row.skillSubType == "A" ? GetDamage(striker, record.code, 1).damage * skill.row.skillCnt : 0;
        // The cast costs the swings and pet shots of its time. Dealing 500 in 2 seconds, against
        // 100 a second unskilled, gains (500 - 200) / 10 = 30 at a cooldown of 10. A skill that
        // deals less than it costs counts as 0.
        slotted.push_back(
            {std::max(dealt - unskilled * skill.row.skillGlobalTime, 0.0) / cooldownOf(skill), skill.row.code});
    }

    // A copy is sorted, as slotted must stay in step with skills for the loop below.
    std::vector<SkillGain> attacks = slotted;
    const double unbuffed = unskilled + KeepTheBest(attacks);
    for (size_t place = 0; place < skills.size(); ++place) {
        // A buff of 15 seconds with a cooldown of 60 gives a quarter of its gain; one that
        // outlasts its cooldown gives all of it, once.
        const double uptime = std::min(skills[place].row.keepSkillTime / cooldownOf(skills[place]), 1.0);
        slotted[place].damagePerSecond += GainWhileItLasts(skills[place], stats, swings, unbuffed) * uptime;
    }
    // The slots are filled anew, for a buff may now be worth more than an attack that was chosen
    // before.
    damagePerSecond = (unskilled + KeepTheBest(slotted)) * MeanRollMultiplier(stats);
}

// A system that has no case here leaves the player unchanged.
void Undo(System system, PlayerData& player, const PlayerData& newAccount)
{
    const auto reset = [&](auto... lists) { ((player.*lists = newAccount.*lists), ...); };
    switch (system) {
    case System::GoldStats: return reset(&PlayerData::statusList);
    case System::Equipment: return reset(&PlayerData::weaponList, &PlayerData::armorList, &PlayerData::hatList);
    case System::Orora: return reset(&PlayerData::ororaList);
    case System::Skills: return reset(&PlayerData::skillList);
    case System::Potentials: return reset(&PlayerData::openingList);
    case System::SystemOpenings: return reset(&PlayerData::systemOpeningList);
    case System::Book: return reset(&PlayerData::bookList);
    case System::Pet: return reset(&PlayerData::petSkillList);
    case System::Jobs: return UndoSlots(player, false);
    case System::Titles: return UndoSlots(player, true);
    case System::Connector: return reset(&PlayerData::connectList);
    case System::Cores: return reset(&PlayerData::abilityStatus);
    case System::Inhibitor: return reset(&PlayerData::inhibitors);
    case System::Rings: return reset(&PlayerData::ringList);
    case System::Artifacts: return reset(&PlayerData::artifactList);
    default: return;
    }
}

} // namespace game::pace
