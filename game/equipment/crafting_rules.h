#pragma once

#include "game/data/reward_grant.h"

// Recipes for awakening stones, equipment and rings. None of this needs a World.

namespace game::TableData {
struct ManufactureInfo;
}

namespace game {

class GameRandom;

/// The `type` of a recipe, which is also its tab.
namespace CraftingType {

constexpr std::string_view AwakenCoin = "coinCraft";
constexpr std::string_view RingEquip = "Craft";
constexpr std::string_view Equip = "EquipCraft";
constexpr std::string_view Capsule = "randomCraft";

} // namespace CraftingType

/// The first place in the ring box that is empty, or none.
GameData::Ring* FreeRingSlot(PlayerData& player);

/// A ring of a rate group, drawn by weight, with one of its main options and sub-options that all differ. It has no
/// `uuid` yet. None if the tables lack a row for any of that.
std::optional<GameData::Ring> RollRing(const Tables& tables, std::string_view rateGroup, GameRandom& random);

/// Of those that list no materials only a capsule is valid: it opens for nothing.
bool IsPriceValid(const PlayerData& player, const TableData::ManufactureInfo& recipe);

/// Whether it makes another copy of a weapon, armor or hat, for which nothing has a use. Orora take one a level.
bool MakesSpareCopy(const PlayerData& player, const TableData::ManufactureInfo& recipe);

struct Crafted {
    GoodsReceipt receipt;           ///< Of the materials and of the result.
    GameData::Ring* ring = nullptr; ///< The new one, in the player's list.
};

/// Takes the materials and gives the result; a ring is named `ringId`. None, and then nothing has changed, if materials
/// are lacking, the ring box is full or the recipe does not fit the other tables.
std::optional<Crafted> Craft(PlayerData& player, const Tables& tables, const TableData::ManufactureInfo& recipe,
                             GameRandom& random, std::string ringId);

} // namespace game
