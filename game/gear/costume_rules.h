#pragma once

#include "game/data/player_data.h"
#include "game/data/tables/gear_tables.h"

/// Whoever changes something with these saves `Upload::Costume`, and after a purchase the purse too.
namespace game::Costumes {

constexpr std::string_view PetType = "pet";
/// In the order of their tabs.
constexpr std::array<std::string_view, 4> Types{"hat", "armor", "weapon", PetType};

/// Those of one part of the hero, in the order in which they are shown.
std::vector<GameData::Costume*> OfType(PlayerData& player, std::string_view type);

/// Gives the player the costume of every item ever obtained. True if one of them was missing.
bool HoldThoseOfItems(PlayerData& player);

/// In place of the one that is worn on the same part.
void Wear(PlayerData& player, GameData::Costume& costume);

inline bool IsForSale(const TableData::CostumeData& row)
{
    return row.is_open && row.price_type == "dia";
}

/// False, with nothing changed, if it is held already, is not for sale, or costs more than the player has.
bool Buy(PlayerData& player, const TableData::CostumeData& row);

} // namespace game::Costumes
