#pragma once

#include "game/data/attempt.h"
#include "game/data/materials.h"
#include "game/data/tables/combat_tables.h"

namespace game {

// The hero's skills

/// The soul stones for the next level; none at the last.
std::optional<int> SkillUpgradeCost(const Tables& tables, const GameData::Skill& skill);
Attempt<> RaiseSkill(PlayerData& player, const Tables& tables, GameData::Skill& skill);

/// Presets count from 0 and slots from 1. Whatever held the slot leaves the preset.
void RegisterSkill(PlayerData& player, std::string_view code, int preset, int slot);
void ResetPreset(PlayerData& player, int preset);

// The pet's skills

Materials PetSkillMaterials(const TableData::PetSkillInfo& row);
/// The receipt names all the lists that have changed.
Attempt<GoodsReceipt> OpenPetSkill(PlayerData& player, const TableData::PetSkillInfo& row);

/// The row with the price of the next level; none at the last.
const TableData::PetInfo* PetSkillPrice(const Tables& tables, const GameData::PetSkill& skill);
bool CanPay(const PlayerData& player, const TableData::PetInfo& price);
Attempt<> RaisePetSkill(PlayerData& player, const Tables& tables, GameData::PetSkill& skill);

} // namespace game
