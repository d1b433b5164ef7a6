#include "game/data/stats/growth.h"

#include "game/core/constants.h"
#include "game/data/stats/skill_values.h"

namespace game::growth {

int CappedLevel(const GameData::Gear& gear)
{
    return std::min(gear.level, IntDefine::MaxEquipLevel + IntDefine::MaxEquipWakenLevel);
}

bool IsOpenPotential(const GameData::Opening& opening)
{
    return opening.use && opening.type == PotentialType;
}

bool IsPotentialOpen(const PlayerData& player, int index)
{
    return std::ranges::any_of(player.openingList,
                               [&](const auto& opening) { return opening.index == index && IsOpenPotential(opening); });
}

double FirstTitleValue(const PlayerData& player, std::string_view type)
{
    for (const GameData::JobStatus& slot : player.jobStatusList)
        if (slot.category == TitleCategory && slot.type == type && slot.value > 0)
            return slot.value;
    return 0;
}

float PassivePetSkillValue(const PlayerData& player, const Tables& tables, std::string_view code)
{
    const GameData::PetSkill* skill = player.petSkillList.Find(code);
    return skill && skill->use ? PetSkillValue(player, tables, code).value_or(0) : 0;
}

float SystemOpeningValue(const GameData::SystemOpening& opening, const Tables& tables)
{
    return opening.use && opening.level != 0 ? RowOf(tables.systemOpenInfoData, opening.type).value * opening.level : 0;
}

} // namespace game::growth
