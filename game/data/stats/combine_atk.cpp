/*
 * Sums the attack percentages of the growth systems and applies them to flat attack, which gives
 * the value that damage starts from. `CombineAtk` takes flat attack and `ororaAtk` from the stats,
 * so both must be complete before the call; the rest it reads straight from the player's records
 * and the tables. The inhibitor stays outside the sum and multiplies the result as a factor of its
 * own. Nothing here changes the player or the stats.
 */
#include "game/core/constants.h"
#include "game/data/stats/book_bonus.h"
#include "game/data/stats/compute_stats.h"
#include "game/data/stats/growth.h"

namespace game {
namespace growth {
namespace {

constexpr int DoubleAtkPotential = 4;
constexpr std::string_view AtkType = "atk";
constexpr std::string_view InhibitorType = "inhibitorAtk";
constexpr std::string_view AtkConnector = "conect0";

bool DoublesAtk(const PlayerData& player)
{
    return std::ranges::any_of(player.openingList, [](const GameData::Opening& opening) {
        return opening.index == DoubleAtkPotential && IsOpenPotential(opening);
    });
}

/// One column of the rows of all items that count.
double EquipmentAtk(const PlayerData& player, const Tables& tables, float TableData::GearInfo::* atk,
                    std::predicate<const GameData::Gear&> auto counts)
{
    double sum = 0;
    // Generic because each kind of gear has its own table type; the column is reached through a
    // pointer to a member of their common `GearInfo`.
    const auto add = [&](const auto& list, const auto& table) {
        for (const GameData::Gear& gear : list)
            if (std::invoke(counts, gear))
                sum += RowOf(table, gear.code, CappedLevel(gear)).*atk;
    };
    add(player.weaponList, tables.weaponInfoData);
    add(player.hatList, tables.hatInfoData);
    add(player.armorList, tables.armorInfoData);
    return sum;
}

double PageAtk(const auto& slots, int page)
{
    // Only the page asked for counts, so slots filled on another page give nothing until that page
    // is chosen.
    double sum = 0;
    for (const auto& slot : slots)
        if (slot.tabNo == page && slot.type == AtkType)
            sum += slot.value;
    return sum;
}

double SystemOpeningAtk(const PlayerData& player, const Tables& tables)
{
    const GameData::SystemOpening* opening = player.systemOpeningList.Find(AtkType);
    return opening ? SystemOpeningValue(*opening, tables) : 0;
}

} // namespace

double GetTotalOwnEquipAtk(const PlayerData& player, const Tables& tables)
{
    // Needs both flags, while `GetTotalUseEquipAtk` asks for `use` alone: an item with both adds
    // both of its columns, one with only `use` adds just `useAtk`.
    return EquipmentAtk(player, tables, &TableData::GearInfo::ownAtk, [](auto& gear) { return gear.use && gear.own; });
}

double GetTotalUseEquipAtk(const PlayerData& player, const Tables& tables)
{
    return EquipmentAtk(player, tables, &TableData::GearInfo::useAtk, &GameData::Gear::use);
}

double GetTotalJobsAtk(const PlayerData& player, int page)
{
    return PageAtk(player.jobStatusList, page);
}

double GetTotalAbilitysAtk(const PlayerData& player, int page)
{
    return PageAtk(player.abilityStatus.data, page);
}

double GetConnectAtk(const PlayerData& player, const Tables& tables)
{
    const GameData::Connect* line = player.connectList.Find(AtkConnector);
    return line ? RowOf(tables.connectData, line->level).atk : 0;
}

double GetTotalSkillUseAtk(const PlayerData& player)
{
    double sum = 0;
    // Linear in the level: a `skillUseAtk` of 3 at level 10 adds 30.
    for (const GameData::Skill& skill : player.skillList)
        if (skill.own)
            sum += skill.skillUseAtk * skill.level;
    return sum;
}

double GetArtifactAtk(const PlayerData& player, const Tables& tables)
{
    double sum = 0;
    for (const GameData::Artifact& artifact : player.artifactList)
        if (artifact.artifactType == AtkType)
            sum += RowOf(tables.artifactInfoData2, artifact.index).value * artifact.level;
    return sum;
}

double CombineAtk(const CombatStats& stats, const PlayerData& player, const Tables& tables, int jobPage,
                  int abilityPage)
{
    // These percentages add up before they multiply, so 100 and 50 make a factor of 2.5, not 3.
    const double bonus = GetTotalOwnEquipAtk(player, tables) + GetTotalUseEquipAtk(player, tables) +
                         GetTotalJobsAtk(player, jobPage) + GetTotalAbilitysAtk(player, abilityPage) +
                         GetConnectAtk(player, tables) + stats.ororaAtk + GetTotalSkillUseAtk(player) +
                         PassivePetSkillValue(player, tables, PetSkillCode::Synergy) + GetArtifactAtk(player, tables) +
                         FirstTitleValue(player, AtkType) + SystemOpeningAtk(player, tables) + BookAtk(player.bookList);
    // The potential doubles flat attack only, not the percentages. With 100 flat, the potential
    // open, a bonus of 50 and an inhibitor of 20, the result is about 1.2 * 200 * 1.5 = 360.
    const double flat = DoublesAtk(player) ? 2 * stats.atk : stats.atk;
    return (1 + GetInhibitorAtk(player, tables) * Percent) * flat * (1 + bonus * Percent);
}

} // namespace growth

double GetInhibitorAtk(const PlayerData& player, const Tables& tables)
{
    // Only the first inhibitor record counts. Without one, or below level 1, the base is 0, but
    // artifacts and rings still add theirs.
    const int level = player.inhibitors.empty() ? 0 : player.inhibitors[0].lv;
    double sum = level >= 1 ? growth::RowOf(tables.inhibitorInfos, level).atk : 0;

    for (const GameData::Artifact& artifact : player.artifactList) {
        if (artifact.artifactType != growth::InhibitorType)
            continue;
        // An artifact counts only if its record and its table row agree on the category.
        const TableData::ArtifactInfo* row = tables.artifactInfoData2.Find(artifact.index);
        if (row && row->category == artifact.category)
            sum += row->value * artifact.level;
    }
    // Looks at the main option alone; sub-options of a ring never feed the inhibitor.
    for (const GameData::Ring& ring : player.ringList)
        if (ring.own && ring.option.statsType == growth::InhibitorType)
            sum += ring.option.value;
    return sum;
}

} // namespace game
