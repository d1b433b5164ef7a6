#include "game/data/player_data.h"

#include "game/data/tables/tables.h"

namespace game {

void PlayerData::InitSkillList(const Tables& tables, std::span<const GameData::Skill> skills)
{
    std::vector<TableData::SkillInfo> rows = tables.skillInfoData.Rows();
    std::ranges::stable_sort(rows, {}, &TableData::SkillInfo::index);

    std::vector<GameData::Skill> placed;
    for (const TableData::SkillInfo& row : rows)
        if (const auto skill = std::ranges::find(skills, row.code, &GameData::Skill::code); skill != skills.end())
            placed.emplace_back(*skill).skillUseAtk = row.skillUseAtk;
    skillList.Load(std::move(placed));
}

} // namespace game
