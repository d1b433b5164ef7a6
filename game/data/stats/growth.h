#pragma once

#include "engine/scene/object.h"
#include "game/data/player_data.h"
#include "game/data/stats/combat_stats.h"
#include "game/data/tables/tables.h"

#include <fmt/ranges.h>

/// What the two halves of the stat engine share. The game enters through `compute_stats.h`.
namespace game::growth {

constexpr std::string_view TitleCategory = "authority";
constexpr std::string_view PotentialType = "potential";

/// The row that a record names. Without one the error is logged and the record counts as a row of zeros.
template <class Table>
const Table::Row& RowOf(const Table& table, const auto&... key)
{
    if (const auto* row = table.Find(key...))
        return *row;
    LogError("There is no {} for {}", TypeName(typeid(typename Table::Row)), std::tie(key...));
    static const typename Table::Row nothing;
    return nothing;
}

template <class Record>
const Record* FirstWorn(const OwnedList<Record>& list)
{
    const auto worn = std::ranges::find(list, true, &Record::own);
    return worn == list.end() ? nullptr : &*worn;
}

/// A level beyond the tables counts as their last.
int CappedLevel(const GameData::Gear& gear);

bool IsOpenPotential(const GameData::Opening& opening);

/// Of several titles that raise one stat, only the first that has a value counts for attack and gold.
double FirstTitleValue(const PlayerData& player, std::string_view type);

/// 0 while it is switched off.
float PassivePetSkillValue(const PlayerData& player, const Tables& tables, std::string_view code);

/// 0 until it is opened.
float SystemOpeningValue(const GameData::SystemOpening& opening, const Tables& tables);

// What each system adds to the attack, in percent.

/// The worn items, beside what they give for having been obtained.
double GetTotalOwnEquipAtk(const PlayerData& player, const Tables& tables);
/// Every item that was ever obtained.
double GetTotalUseEquipAtk(const PlayerData& player, const Tables& tables);
/// On the first page a title's attack counts too, and so a second time.
double GetTotalJobsAtk(const PlayerData& player, int page);
double GetTotalAbilitysAtk(const PlayerData& player, int page);
double GetConnectAtk(const PlayerData& player, const Tables& tables);
double GetTotalSkillUseAtk(const PlayerData& player);
double GetArtifactAtk(const PlayerData& player, const Tables& tables);

// Likewise to the attack speed.

float GetArtifactAtkSpeed(const PlayerData& player, const Tables& tables);
float GetHatAttackSpeed(const PlayerData& player, const Tables& tables);
/// It counts only while the speed skill runs.
float GetSkillBuffSpeed(const PlayerData& player, const Tables& tables);

/// The flat attack of `stats` with every attack bonus of every system.
double CombineAtk(const CombatStats& stats, const PlayerData& player, const Tables& tables, int jobPage,
                  int abilityPage);

} // namespace game::growth
