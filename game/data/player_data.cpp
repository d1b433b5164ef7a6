/*
 * Rebuilds the skill list from the skill table's rows, leaving out skills that the table lacks.
 */
#include "game/data/player_data.h"

#include "game/data/tables/tables.h"

namespace game {

void PlayerData::InitSkillList(const Tables& tables, std::span<const GameData::Skill> skills)
{
    std::vector<TableData::SkillInfo> rows = tables.skillInfoData.Rows();
    // Stable, so rows of equal index keep the table's order. The first row of a code settles both
    // the skill's place and its skillUseAtk.
    std::ranges::stable_sort(rows, {}, &TableData::SkillInfo::index);

    std::vector<GameData::Skill> placed;
    for (const TableData::SkillInfo& row : rows) {
        const auto skill = std::ranges::find(skills, row.code, &GameData::Skill::code);
        // The table may have a row for each level.
        const bool isPlaced = std::ranges::count(placed, row.code, &GameData::Skill::code) > 0;
        if (skill != skills.end() && !isPlaced)
            placed.emplace_back(*skill).skillUseAtk = row.skillUseAtk;
    }
    skillList.Load(std::move(placed));
}

} // namespace game
