#pragma once

#include "gallery/gallery.h"
#include "game/data/tables/gear_tables.h"
#include "game/data/wire/items.h"

// The names and pictures of gear are the game's. Its numbers are made up, to give the screens something to show.

namespace gallery {

/// In the order of the equipment page's tabs.
enum class GearKind { Weapon, Armor, Hat, Ring, Aura };
constexpr size_t GearKindCount = 5;

constexpr int TopLevel = 200;
constexpr int CopiesToMerge = 4;

struct Item {
    const game::TableData::EquipInfo* info;
    GearKind kind;
    int number; ///< From 1, among those of its kind.
    int level = 0;
    int copies = 0; ///< Spare ones.
    bool obtained = false;
    bool worn = false;

    int Grade() const;
    game::DBData::Gear AsRecord(bool selected = false) const;
};

/// Every item of the kind, as a player in the middle of the game might have them.
std::vector<Item> StartingGear(GearKind kind);

double WornAttack(const Item& item);
/// What one more level would add to it.
double AttackOfNextLevel(const Item& item);
/// The attack that it adds once it has been obtained, worn or not.
double OwnedPercent(const Item& item);

// Both in stones.
int EnhanceCost(const Item& item);
int DismantleYield(const Item& item);

} // namespace gallery
