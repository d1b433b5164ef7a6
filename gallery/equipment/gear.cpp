/*
 * Builds the items that a player starts with and works out their attack, costs and yields. The
 * items come from the game's table, while the numbers follow from an item's place in its kind, its
 * grade and its level. The formulas keep no state, so they can be called at any time.
 */
#include "gallery/equipment/gear.h"

#include "game/data/items.h"
#include "game/data/tables/table_manager.h"

namespace gallery {
namespace {

struct Start {
    std::string_view codeStem;
    int worn;
    int bestObtained;
};

// One row for each GearKind, in the order of the enum, which is the index.
constexpr Start Starts[GearKindCount] = {
    {"w_item", 14, 19}, {"d_item", 4, 22}, {"h_item", 0, 18}, {"r_item", 2, 4}, {"o_item", 3, 10},
};
// Indexed by grade less one: grade 1 starts at level 200 and grade 7 at level 1. An obtained item
// must therefore have a grade from 1 to 7.
constexpr int LevelsByGrade[] = {200, 188, 170, 154, 40, 12, 1};
constexpr int SpareCopies[] = {1, 5, 3, 1, 2, 4, 9, 3, 1, 0, 4};

constexpr double FirstItemAttack = 180'000;
constexpr double GrowthPerItem = 1.25;
constexpr double GrowthPerLevel = 0.01;
constexpr double OwnedPercentPerGrade = 1;
constexpr int CostPerLevel = 2;
constexpr int YieldPerGrade = 400;

double UnenhancedAttack(const Item& item)
{
    return FirstItemAttack * std::pow(GrowthPerItem, item.number);
}

} // namespace

int Item::Grade() const
{
    return kind == GearKind::Ring ? number : game::GameUtil::GetItemGrade(number);
}

game::DBData::Gear Item::AsRecord(bool selected) const
{
    return {.code = info->code, .level = level, .own = worn, .use = obtained, .count = copies, .selected = selected};
}

std::vector<Item> StartingGear(GearKind kind)
{
    const Start& start = Starts[static_cast<size_t>(kind)];
    const auto& table = game::TableManager::Instance()->equipInfoData;

    std::vector<Item> items;
    // Counts up until the table lacks a code, so a gap in the numbering would end the kind there.
    for (int number = 1; const auto* info = table.Find(fmt::format("{}{}", start.codeStem, number)); ++number) {
        Item& item = items.emplace_back(info, kind, number);
        item.worn = number == start.worn;
        item.obtained = number <= start.bestObtained;
        if (item.obtained) {
            item.level = LevelsByGrade[item.Grade() - 1];
            // The remainder keeps the index within the 11 entries: item 12 takes entry 1, which is
            // 5 copies.
            item.copies = SpareCopies[number % std::size(SpareCopies)];
        }
    }
    return items;
}

double WornAttack(const Item& item)
{
    // Levels add up without compounding: item 1 has 225,000 unenhanced, gains 2,250 a level, and
    // reaches 450,000 at level 100.
    return UnenhancedAttack(item) + item.level * AttackOfNextLevel(item);
}

double AttackOfNextLevel(const Item& item)
{
    return UnenhancedAttack(item) * GrowthPerLevel;
}

double OwnedPercent(const Item& item)
{
    return OwnedPercentPerGrade * item.Grade() * (1 + item.level * GrowthPerLevel);
}

int EnhanceCost(const Item& item)
{
    // Priced by the level to be reached: from level 9 at grade 3 it is 2 * 10 * 3 = 60.
    return CostPerLevel * (item.level + 1) * item.Grade();
}

int DismantleYield(const Item& item)
{
    return YieldPerGrade * item.Grade();
}

} // namespace gallery
