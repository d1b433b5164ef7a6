#include "game/data/stats/skill_values.h"

#include "game/core/constants.h"
#include "game/data/player_data.h"
#include "game/data/tables/tables.h"

namespace game {
namespace {

constexpr double FireBeamWardRate = 10;

// clang-format off
float ByValue1(const SkillAtLevel& skill) { return skill.Value1() * 0.01f; }
float ByValue2(const SkillAtLevel& skill) { return skill.Value2() * 0.01f; }
float Fixed(const SkillAtLevel& skill) { return skill.row.skillValue1 * 0.01f; }
float BonusByValue1(const SkillAtLevel& skill) { return 1 + skill.Value1() * 0.01f; }
float BonusByGrowth2(const SkillAtLevel& skill) { return 1 + skill.Growth2() * 0.01f; }
// clang-format on

struct Multiplier {
    std::string_view code;
    float (*of)(const SkillAtLevel&);
};

/// A skill that is not listed deals no damage.
constexpr Multiplier Multipliers[] = {
    {SkillCode::XCut, ByValue1},
    {SkillCode::Draclaw, ByValue1},
    {SkillCode::XLunge, ByValue1},
    {SkillCode::SoulSword, ByValue1},
    {SkillCode::ShadowAlter, ByValue1},
    {SkillCode::Linoleum, ByValue1},
    {SkillCode::RoundAttack, ByValue1},
    {SkillCode::Lightning, ByValue1},
    {SkillCode::DefaultDragon, ByValue1},
    {SkillCode::Chain, ByValue1},
    {SkillCode::Tornado, ByValue1},
    {SkillCode::FireBeam, ByValue1},
    {SkillCode::Lunge, ByValue2},
    {SkillCode::SparkStun, ByValue2},
    {SkillCode::BigSword, ByValue2},
    {SkillCode::Clipping, Fixed},
    {SkillCode::Boom, Fixed},
    {SkillCode::Speed, BonusByGrowth2},
    {SkillCode::SwordBless, BonusByValue1},
};

} // namespace

std::optional<SkillAtLevel> SkillAtLevel::Find(const PlayerData& player, const Tables& tables, std::string_view code)
{
    const TableData::SkillInfo* row = tables.skillInfoData.GetSkillData(code);
    const GameData::Skill* skill = player.skillList.Find(code);
    if (row && skill)
        return SkillAtLevel{*row, skill->level};
    LogError("The skill {} is missing from the {}", code, row ? "player's list" : "table");
    return std::nullopt;
}

void ApplySkillDamage(CombatStats& stats, const PlayerData& player, const Tables& tables, std::string_view code)
{
    const Multiplier* multiplier = std::ranges::find(Multipliers, code, &Multiplier::code);
    if (multiplier == std::end(Multipliers))
        stats.skillDamageDict[std::string(code)] = 0;
    else if (const auto skill = SkillAtLevel::Find(player, tables, code))
        stats.skillDamageDict[std::string(code)] = multiplier->of(*skill);

    if (code == SkillCode::FireBeam)
        stats.wardRate += FireBeamWardRate;
}

std::optional<float> PetSkillValue(const PlayerData& player, const Tables& tables, std::string_view code)
{
    const GameData::PetSkill* skill = player.petSkillList.Find(code);
    if (const TableData::PetInfo* row = skill ? tables.petInfoData.Find(code, skill->level) : nullptr)
        return row->value;
    LogError("The pet skill {} is missing from the {}", code, skill ? "table" : "player's list");
    return std::nullopt;
}

} // namespace game
