/*
 * Spends what the player holds: gold on stats, diamonds on draws, copies and soul stones on
 * openings and skills, magic stones on equipment. Spend runs the steps in a fixed order, and they
 * share their results through the player's goods and lists. One thing is handed on apart from
 * that, the copies still needed for shut openings, which limit what may be synthesized or
 * dismantled. Items are numbered from 1, so item n stands at place n - 1 of its list.
 */
#include "programs/pace/habits.h"

#include "game/core/constants.h"
#include "game/core/parse_number.h"
#include "game/data/draw_offers.h"
#include "game/data/upgrade_cost.h"

namespace game::pace {
namespace {

// As the screens have them.
constexpr int PriceOfTenDraws = EquipmentOffers[0].diamonds;
constexpr int CopiesForOneBetter = 4;
// The last item that synthesis can make. Item 23 is the last to be used up for it.
constexpr int LastSynthesizedItem = 24;
// Items from 21 on are not dismantled, however far behind they are.
constexpr int LastDismantledItem = 20;
constexpr int KillsPerBookLevel = 10000;

constexpr int ItemsBehindToDismantle = 6;
constexpr int SkillPricesKeptInHand = 5; ///< The rest is saved for the next opening.

// A stat with a condition is sold once the stat named there has reached the level in `value1`.
bool IsOnSale(const ModelPlayer& player, const TableData::Common& stat)
{
    return stat.condition1.empty() || player.statusList.Find(stat.condition1)->level >= stat.value1;
}

/// Always the cheapest next level.
void BuyStats(ModelPlayer& player)
{
    const std::vector<const TableData::Common*> page = player.tables.StatsList();
    while (true) {
        GameData::Status* cheapest = nullptr;
        // Starting from the gold in hand leaves out whatever cannot be paid. A price equal to the
        // gold still counts, and of equal prices the later row wins.
        double lowest = player.goods.gold;
        for (const TableData::Common* row : page) {
            GameData::Status* stat = player.statusList.Find(row->type);
            const double price = IsOnSale(player, *row) ? GetUpgradeCost(player.tables, *stat, 1) : 0;
            // A price of 0 stands for a stat that is not on sale, and must not pass as the
            // cheapest.
            if (price > 0 && price <= lowest)
                std::tie(cheapest, lowest) = std::pair(stat, price);
        }
        if (!cheapest)
            return;
        player.goods.gold -= lowest;
        ++cheapest->level;
        cheapest->unlock = true;
        player.CountQuest("stats", cheapest->code);
    }
}

int DrawOneItem(ModelPlayer& player, std::span<const TableData::GachaLevel* const> odds)
{
    // The roll is lowered row by row until it falls below 0. With rows of 70, 25 and 5 percent, a
    // roll of 80 becomes 10 and then -15, so the second row is drawn. The last row is left out of
    // the search and serves when no other matches, so there must be at least one.
    double roll = player.random.Range(0.0, 100.0);
    const auto drawn =
        std::find_if(odds.begin(), odds.end() - 1, [&](auto* row) { return (roll -= row->percent) < 0; });
    // Cuts off the first four letters and reads the rest as the item's number, so "item12" gives
    // 12. The 1 taken off is the literal's closing zero.
    return *ParseNumber<int>(std::string_view((*drawn)->type).substr(std::size("item") - 1));
}

/// Every diamond, on the three kinds in turn.
void Draw(ModelPlayer& player)
{
    for (; player.goods.diamond >= PriceOfTenDraws; player.goods.diamond -= PriceOfTenDraws) {
        // Level and odds hold for the whole batch, even if the counter reaches a new level within
        // it.
        const int level = player.tables.drawLevel.GetLevelOfDraws(player.account.draw)->level;
        const auto odds = player.tables.gachaLevelData.GetGachaLevels(level);
        // The counter lives in the account, so the turn of the kinds goes on from one visit to the
        // next. It is read before the inner loop moves it.
        const GearKind& kind = Equipment[player.account.draw / IntDefine::GachaCountNormal % Equipment.size()];
        for (int draw = 0; draw < IntDefine::GachaCountNormal; ++draw, ++player.account.draw)
            player.ReceiveItem(kind, DrawOneItem(player, odds), 1);
    }
}

/// Pays all materials or none.
bool TryToPay(ModelPlayer& player, const TableData::ExOpenInfo& row)
{
    // Everything is checked before anything is taken, so a refusal leaves the player as they were.
    // A material that is not found among the gear is paid in soul stones.
    for (size_t i = 0; i < row.material.size(); ++i) {
        const GameData::Gear* gear = FindGear(player, row.material[i]);
        if ((gear ? gear->count : player.goods.soulstone) < row.materialCount[i])
            return false;
    }
    for (size_t i = 0; i < row.material.size(); ++i) {
        if (GameData::Gear* gear = FindGear(player, row.material[i]))
            gear->count -= row.materialCount[i];
        else
            player.goods.soulstone -= row.materialCount[i];
    }
    return true;
}

/// Returns the copies of items that must be kept for what is still shut.
std::map<std::string_view, int> OpenSkillsAndPotentials(ModelPlayer& player)
{
    // Needs are added up over all shut openings: 10 copies for one and 30 for another keep 40. The
    // keys are views into the tables' strings and must not outlive them.
    std::map<std::string_view, int> kept;
    for (GameData::Opening& opening : player.openingList) {
        if (opening.use)
            continue;
        const TableData::ExOpenInfo& row = *player.tables.exOpenInfoData.GetOpening(opening.index, opening.type);
        opening.use = TryToPay(player, row);
        if (!opening.use) {
            for (size_t i = 0; i < row.material.size(); ++i)
                kept[row.material[i]] += row.materialCount[i];
        } else if (GameData::Skill* skill = player.GetCurrentSkill(row.code)) {
            skill->own = true;
            skill->level = 1;
            player.CountQuest("skill", "open");
        }
    }
    return kept;
}

void RaiseSkills(ModelPlayer& player)
{
    for (GameData::Skill& skill : player.skillList) {
        while (skill.own) {
            const auto* row = player.tables.skillCostInfoData.GetSkillCostData(skill.code, skill.level);
            // A price of 200 needs 1000 stones in hand and leaves 800. No row for the level means
            // that there is nothing more to buy.
            if (!row || player.goods.soulstone < static_cast<double>(row->cost) * SkillPricesKeptInHand)
                break;
            player.goods.soulstone -= row->cost;
            ++skill.level;
        }
    }
}

// Gives the number, not the place, of the highest item in use. At least one must be in use, for
// nothing else stops the search.
int BestItem(const OwnedList<GameData::Gear>& list)
{
    int number = static_cast<int>(list.size());
    while (!list[number - 1].use)
        --number;
    return number;
}

/// Spare copies become better items, or soul stones when they have fallen far behind.
void UseSpareCopies(ModelPlayer& player, const GearKind& kind, std::map<std::string_view, int>& kept)
{
    OwnedList<GameData::Gear>& list = player.*kind.list;
    // Fixed before the loop, so items made on the way do not move the limit. If the best is item
    // 15, items 1 to 9 are dismantled. If it is 6 or lower, none are.
    const int lastOutdated = std::min(BestItem(list) - ItemsBehindToDismantle, LastDismantledItem);
    // Runs upward, so copies made from one item can be used again when the loop comes to the next.
    for (int number = 1; number < LastSynthesizedItem; ++number) {
        GameData::Gear& gear = list[number - 1];
        const int spare = std::max(gear.count - kept[gear.code], 0);
        if (number <= lastOutdated) {
            gear.count -= spare;
            player.goods.soulstone += spare * player.tables.equipInfoData.GetDismantleAmount(gear.code);
        } else {
            // Only full sets of four are taken: 11 spare copies make 2 better ones and leave 3.
            gear.count -= spare - spare % CopiesForOneBetter;
            player.ReceiveItem(kind, number + 1, spare / CopiesForOneBetter);
        }
    }
}

/// Enhances the best item with its kind's share of the magic stones, then wears the strongest.
void EnhanceAndWear(ModelPlayer& player, OwnedList<GameData::Gear>& list, const auto& table, int64_t budget)
{
    const auto rowOf = [&](const GameData::Gear& gear) -> auto& { return *table.Find(gear.code, gear.level); };

    GameData::Gear& best = list[BestItem(list) - 1];
    // The level goes up only after both subtractions, which therefore see the same price. What is
    // left of the budget stays with the player.
    for (; best.level < IntDefine::MaxEquipLevel && rowOf(best).upgradeCost <= budget; ++best.level) {
        budget -= rowOf(best).upgradeCost;
        player.goods.majang -= rowOf(best).upgradeCost;
        player.CountQuest("equip", "level");
    }

    const auto strongest =
        std::ranges::max_element(list, {}, [&](auto& gear) { return gear.use ? rowOf(gear).ownAtk : 0; });
    // Sets the mark on one item and clears it on all others, so no two of a kind are worn.
    for (GameData::Gear& gear : list)
        gear.own = &gear == &*strongest;
}

void RaiseBook(ModelPlayer& player)
{
    const int lastLevel = player.tables.commonData.GetBookMaxLevel();
    for (GameData::Book& entry : player.bookList)
        for (; entry.level < lastLevel && entry.count >= entry.level * KillsPerBookLevel; ++entry.level)
            player.CountQuest("book", "level");
}

} // namespace

void Spend(ModelPlayer& player)
{
    BuyStats(player);
    RaiseBook(player);
    Draw(player);

    // After the draws, whose copies may pay for an opening, and before UseSpareCopies, which would
    // otherwise use up copies that are needed. Skills are raised before the dismantling, so the
    // soul stones from it wait for the next visit.
    auto kept = OpenSkillsAndPotentials(player);
    RaiseSkills(player);
    for (const GearKind& kind : Equipment)
        UseSpareCopies(player, kind, kept);

    // Taken once, before the first kind spends, so that all three get the same budget.
    const int64_t share = player.goods.majang / std::ssize(Equipment);
    EnhanceAndWear(player, player.weaponList, player.tables.weaponInfoData, share);
    EnhanceAndWear(player, player.armorList, player.tables.armorInfoData, share);
    EnhanceAndWear(player, player.hatList, player.tables.hatInfoData, share);
}

} // namespace game::pace
