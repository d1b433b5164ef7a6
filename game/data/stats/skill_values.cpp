/*
 * Joins a skill's row with the level in the player's records and derives its numbers from the two.
 * `ApplySkillDamage` stores the multiplier that the skill's traits compute from that pair.
 */
#include "game/data/stats/skill_values.h"

#include "game/core/constants.h"
#include "game/data/player_data.h"
#include "game/data/stats/skill_traits.h"
#include "game/data/tables/tables.h"

namespace game {
namespace {

constexpr double FireBeamWardRate = 10;

} // namespace

std::optional<SkillAtLevel> SkillAtLevel::Find(const PlayerData& player, const Tables& tables, std::string_view code)
{
    const TableData::SkillInfo* row = tables.skillInfoData.GetSkillData(code);
    const GameData::Skill* skill = player.skillList.Find(code);
    // The result refers to the row but copies the level, so it must not outlive the tables and
    // doesn't follow a later level-up.
    if (row && skill)
        return SkillAtLevel{*row, skill->level};
    LogError("The skill {} is missing from the {}", code, row ? "player's list" : "table");
    return std::nullopt;
}

void ApplySkillDamage(CombatStats& stats, const PlayerData& player, const Tables& tables, std::string_view code)
{
    const SkillTraits::Number multiplier = TraitsOf(code).multiplier;
    // If the lookup below fails, the entry keeps whatever it held before.
    if (!multiplier)
        stats.skillDamageDict[std::string(code)] = 0;
    else if (const auto skill = SkillAtLevel::Find(player, tables, code))
        stats.skillDamageDict[std::string(code)] = multiplier(*skill);

    // Added, not assigned: another call on the same stats adds another 10.
    if (code == SkillCode::FireBeam)
        stats.wardRate += FireBeamWardRate;
}

std::optional<float> PetSkillValue(const PlayerData& player, const Tables& tables, std::string_view code)
{
    const GameData::PetSkill* skill = player.petSkillList.Find(code);
    // The level is part of the key, so the player's record has to be found first.
    if (const TableData::PetInfo* row = skill ? tables.petInfoData.Find(code, skill->level) : nullptr)
        return row->value;
    LogError("The pet skill {} is missing from the {}", code, skill ? "table" : "player's list");
    return std::nullopt;
}

} // namespace game
