#include "game/data/presets.h"

#include "game/core/prefs_util.h"
#include "game/data/data_manager.h"
#include "game/data/initial_records.h"
#include "game/data/tables/table_manager.h"

namespace game {
namespace {

std::string KeyOf(PresetKind kind, std::string_view mode)
{
    if (kind == PresetKind::Skill)
        return mode.empty() ? "saved_skill_slot_type" : fmt::format("saved_skill_slot_type_{}", mode);
    return fmt::format("saved_{}_type_{}", kind == PresetKind::Job ? "job" : "ability",
                       mode.empty() ? "default" : mode);
}

CombatStats StatsWith(StatPages pages)
{
    return ComputeStats(*DataManager::Instance(), *TableManager::Instance(), pages);
}

/// Untouched ranks have some attack too, and a title's attack counts a second time on their first page.
bool IsStrongerWithTheStagesRanks(std::string_view mode)
{
    const int cores = StoredPreset(PresetKind::Ability, mode);
    return StatsWith({.ability = cores}).PowerDmg() > StatsWith({.job = 0, .ability = cores}).PowerDmg();
}

/// Whoever rolls on one set of cores to keep the other has his leftovers there. A set that is the better one against
/// bosses, or against all others, holds none. Power alone wouldn't tell, as it leaves both bonuses out.
bool IsStrongerWithTheStagesCores()
{
    const CombatStats stages = StatsWith({.ability = StoredPreset(PresetKind::Ability)});
    const CombatStats first = StatsWith({.ability = 0});
    const auto isStronger = [&](double CombatStats::* bonus) {
        const auto damage = [&](const CombatStats& stats) { return stats.PowerDmg() * (1 + stats.*bonus * Percent); };
        return damage(stages) > damage(first);
    };
    return isStronger(&CombatStats::bossAddDmg) && isStronger(&CombatStats::extraAddDmg);
}

/// Whether the player has put nothing into the first set, and is no stronger with it; of cores, either is enough.
bool IsFirstSetDispensable(PresetKind kind, std::string_view mode)
{
    const auto isAppraised = [](const GameData::JobStatus& slot) {
        return slot.category.empty() && slot.tabNo == 0 && IsReappraised(slot);
    };
    const auto isFilled = [](const GameData::AbilityStatus& core) { return core.tabNo == 0 && core.value != 0; };

    const PlayerData& player = *DataManager::Instance();
    switch (kind) {
    case PresetKind::Skill: return std::ranges::none_of(player.skillList, &GameData::Skill::slot1);
    case PresetKind::Job:
        return std::ranges::none_of(player.jobStatusList, isAppraised) && IsStrongerWithTheStagesRanks(mode);
    case PresetKind::Ability:
        return std::ranges::none_of(player.abilityStatus.data, isFilled) || IsStrongerWithTheStagesCores();
    }
}

} // namespace

int StoredPreset(PresetKind kind, std::string_view mode)
{
    const bool followsStage =
        !mode.empty() && !PrefsUtil::HasKey(KeyOf(kind, mode)) && IsFirstSetDispensable(kind, mode);
    return PrefsUtil::GetInt(KeyOf(kind, followsStage ? "" : mode));
}

void StorePreset(PresetKind kind, std::string_view mode, int preset)
{
    PrefsUtil::SetInt(KeyOf(kind, mode), preset);
}

StatPages PagesOf(std::string_view mode)
{
    if (mode.empty())
        return {};
    return {StoredPreset(PresetKind::Job, mode), StoredPreset(PresetKind::Ability, mode)};
}

} // namespace game
