#pragma once

#include "game/data/stats/combat_stats.h"
#include "game/data/tables/combat_tables.h"

namespace game {

struct PlayerData;
struct Tables;

/// A skill's row at the level that the player has reached. All its arithmetic is in single precision.
struct SkillAtLevel {
    const TableData::SkillInfo& row;
    int level;

    float Value1() const { return row.skillValue1 + row.skillLevelValue1 * level; }
    float Value2() const { return row.skillValue2 + row.skillLevelValue2 * level; }
    /// The second value of skills whose first one is fixed, and which so takes over the first one's growth.
    float Value2WithGrowth1() const { return row.skillValue2 + row.skillLevelValue1 * level; }
    float Growth2() const { return row.skillLevelValue2 * level; }

    /// None, and an error, if the table or the player lacks the skill.
    static std::optional<SkillAtLevel> Find(const PlayerData& player, const Tables& tables, std::string_view code);
};

/// Works out one skill's multiplier anew. That of a buff or the shadow clone is a factor on other hits.
void ApplySkillDamage(CombatStats& stats, const PlayerData& player, const Tables& tables, std::string_view code);

/// A pet skill's value in percent at its present level; none, and an error, if the table or the player lacks it.
std::optional<float> PetSkillValue(const PlayerData& player, const Tables& tables, std::string_view code);

} // namespace game
