/*
 * Turns the player's records and the rows they name into single contributions to the stats, such
 * as a title's value or the percent that the hat adds to attack speed. None of it writes to the
 * player or the tables. A bonus that is switched off, unopened or not worn counts as 0, and that
 * is settled before its row is looked up.
 */
#include "game/data/stats/growth.h"

#include "game/core/constants.h"
#include "game/data/stats/skill_values.h"
#include "game/data/stats/stat_rules.h"

namespace game::growth {
namespace {

constexpr float MostBuffSpeed = 500;

} // namespace

int CappedLevel(const GameData::Gear& gear)
{
    return std::min(gear.level, IntDefine::MaxEquipLevel + IntDefine::MaxEquipWakenLevel);
}

bool IsOpenPotential(const GameData::Opening& opening)
{
    return opening.use && opening.type == PotentialType;
}

double FirstTitleValue(const PlayerData& player, std::string_view type)
{
    // Slots without a positive value are passed over: of 0, 5 and 8 the result is 5, neither 8 nor
    // 13.
    for (const GameData::JobStatus& slot : player.jobStatusList)
        if (slot.category == TitleCategory && slot.type == type && slot.value > 0)
            return slot.value;
    return 0;
}

float PassivePetSkillValue(const PlayerData& player, const Tables& tables, std::string_view code)
{
    // Looking here first keeps a skill that the player lacks from being logged as an error by
    // `PetSkillValue`.
    const GameData::PetSkill* skill = player.petSkillList.Find(code);
    return skill && skill->use ? PetSkillValue(player, tables, code).value_or(0) : 0;
}

float SystemOpeningValue(const GameData::SystemOpening& opening, const Tables& tables)
{
    return opening.use && opening.level != 0 ? RowOf(tables.systemOpenInfoData, opening.type).value * opening.level : 0;
}

float GetArtifactAtkSpeed(const PlayerData& player, const Tables& tables)
{
    float sum = 0;
    for (const GameData::Artifact& artifact : player.artifactList)
        if (artifact.artifactType == StatRules::AttackSpeed.type)
            if (const auto* row = tables.artifactInfoData2.GetArtifact(artifact.category, artifact.artifactType))
                sum += static_cast<float>(row->value * artifact.level);
    return sum;
}

float GetHatAttackSpeed(const PlayerData& player, const Tables& tables)
{
    const GameData::Hat* hat = FirstWorn(player.hatList);
    const TableData::HatInfo* row = hat ? tables.hatInfoData.GetHat(hat->code, hat->level) : nullptr;
    return row ? row->ownAtkSpeed : 0;
}

float GetSkillBuffSpeed(const PlayerData& player, const Tables& tables)
{
    const GameData::Skill* held = player.skillList.Find(SkillCode::Speed);
    if (!held || !held->own || held->level < 1)
        return 0;
    const auto skill = SkillAtLevel::Find(player, tables, SkillCode::Speed);
    // A base of 100 with 50 a level gives 600 at level 10, which the cap brings down to 500.
    return skill ? std::min(skill->Value1(), MostBuffSpeed) : 0;
}

} // namespace game::growth
