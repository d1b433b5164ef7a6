/*
 * Holds the rules for wearing, enhancing, synthesizing and dismantling gear, without any screen.
 * The functions that change something look up the gear and check the request before they touch a
 * count or the currency. A single deed reports refusal by false or no receipt, the batch versions
 * by an empty receipt. The yield functions predict what a batch will bring, and both batches work
 * in the order of the player's list.
 */
#include "game/equipment/equipment_rules.h"

#include "engine/base/numbers.h"
#include "game/data/gear_kinds.h"
#include "game/data/items.h"
#include "game/data/tables/tables.h"

namespace game {
namespace {

using GameData::Gear;

// The item number sets the grade: below 21 can be dismantled, 21 to 24 is mythic, above 24 is ward
// grade.
constexpr int FirstMythicItem = 21;
constexpr int LastMythicItem = 24;

void GrantCopies(PlayerData& player, const Tables& tables, const Gear& gear, int64_t count, GoodsReceipt& receipt)
{
    GameUtil::ReceiveGoodsItem(player, tables, GameUtil::RewardLine("equip", gear.code, count), receipt);
}

GoodsReceipt GrantSoulStones(PlayerData& player, const Tables& tables, std::string_view dismantled, int64_t amount)
{
    // The stones say nothing of the gear whose count fell, so its list is put into the receipt
    // first.
    GoodsReceipt receipt{.lists = {GearKind::Of(dismantled)->upload}};
    GameUtil::ReceiveGoodsItem(player, tables, GameUtil::RewardLine("soul_stone", "", amount), receipt);
    return receipt;
}

} // namespace

bool IsWardGrade(std::string_view code)
{
    return GameUtil::GetItemNumber(code) > LastMythicItem;
}

bool CanBeDismantled(std::string_view code)
{
    return GameUtil::GetItemNumber(code) < FirstMythicItem;
}

bool ToggleWorn(PlayerData& player, std::string_view code)
{
    const Gear* gear = FindGear(player, code);
    if (!gear)
        return false;
    // The state is read before the loop overwrites it. Toggling a worn item takes everything of
    // its kind off; otherwise exactly this one ends up worn.
    const bool isPutOn = !gear->own;
    for (Gear& each : player.*GearKind::Of(code)->list)
        each.own = isPutOn && &each == gear;
    return true;
}

const TableData::GearInfo* FindGearInfo(const Tables& tables, std::string_view code, int level)
{
    if (code.starts_with("w_"))
        return tables.weaponInfoData.GetWeapon(code, level);
    if (code.starts_with("d_"))
        return tables.armorInfoData.GetArmor(code, level);
    // A code with neither prefix is taken for a hat.
    return tables.hatInfoData.GetHat(code, level);
}

std::optional<UpgradeInfo> GetUpgradeInfo(const Tables& tables, const Gear& gear)
{
    const TableData::GearInfo* row = FindGearInfo(tables, gear.code, gear.level);
    const Currency* currency = row ? Currency::Priced(row->costType) : nullptr;
    if (!currency || gear.level >= TopEquipLevel)
        return std::nullopt;
    return UpgradeInfo{currency, row->upgradeCost};
}

bool Enhance(PlayerData& player, const Tables& tables, std::string_view code)
{
    Gear* gear = FindGear(player, code);
    const std::optional<UpgradeInfo> price = gear ? GetUpgradeInfo(tables, *gear) : std::nullopt;
    if (!price || !price->IsCoveredBy(player.goods))
        return false;
    // The price was worked out for the old level, so it is paid before the level goes up.
    price->currency->TakeBack(player.goods, int64_t{price->cost});
    ++gear->level;
    return true;
}

const Gear* SynthesisTarget(const PlayerData& player, std::string_view code)
{
    // The number of items up to this one is also the index of the next: for the third item it is
    // 3, which is list[3], the fourth. It is 0 if the code is not found.
    const size_t next = ItemsUpTo(player, code).size();
    if (next == 0 || GameUtil::GetItemNumber(code) >= LastMythicItem)
        return nullptr;
    const OwnedList<Gear>& list = player.*GearKind::Of(code)->list;
    return next < list.size() ? &list[next] : nullptr;
}

std::optional<GoodsReceipt> Synthesize(PlayerData& player, const Tables& tables, std::string_view code, int count)
{
    Gear* gear = FindGear(player, code);
    const Gear* target = SynthesisTarget(player, code);
    // A target implies that the gear was found. Dividing the held copies, rather than multiplying
    // the count, cannot overflow.
    if (!target || count <= 0 || gear->count / CopiesOfASynthesis < count)
        return std::nullopt;

    GoodsReceipt receipt;
    gear->count -= count * CopiesOfASynthesis;
    GrantCopies(player, tables, *target, count, receipt);
    return receipt;
}

int64_t DismantleYield(const Tables& tables, std::string_view code, int count)
{
    return count > 0 ? count * tables.equipInfoData.GetDismantleAmount(code) : 0;
}

std::optional<GoodsReceipt> Dismantle(PlayerData& player, const Tables& tables, std::string_view code, int count)
{
    Gear* gear = FindGear(player, code);
    if (!gear || !CanBeDismantled(code) || gear->count < count)
        return std::nullopt;
    const int64_t yield = DismantleYield(tables, code, count);
    // A count of zero or less yields 0 and is refused here, before any copy is taken.
    if (yield <= 0)
        return std::nullopt;

    gear->count -= count;
    return GrantSoulStones(player, tables, code, yield);
}

std::vector<const Gear*> ItemsUpTo(const PlayerData& player, std::string_view lastCode)
{
    std::vector<const Gear*> items;
    // An unknown code gives an empty list. The pointers refer to the player's own records.
    if (const Gear* last = FindGear(player, lastCode))
        for (const Gear& gear : player.*GearKind::Of(lastCode)->list) {
            items.push_back(&gear);
            if (&gear == last)
                break;
        }
    return items;
}

std::vector<const Gear*> ItemsToSynthesize(const PlayerData& player, std::string_view lastCode)
{
    std::vector<const Gear*> items = ItemsUpTo(player, lastCode);
    std::erase_if(items, [](const Gear* gear) { return !gear->use || gear->count < CopiesOfASynthesis; });
    return items;
}

int64_t SynthesisYieldUpTo(const PlayerData& player, std::string_view lastCode)
{
    int64_t made = 0;
    if (SynthesisTarget(player, lastCode))
        for (const Gear* gear : ItemsUpTo(player, lastCode))
            made = (made + gear->count) / CopiesOfASynthesis;
    return made;
}

GoodsReceipt SynthesizeUpTo(PlayerData& player, const Tables& tables, std::string_view lastCode)
{
    GoodsReceipt receipt;
    const Gear* target = SynthesisTarget(player, lastCode);
    if (!target)
        return receipt;

    // An item counts as obtained once a copy has passed through it, even if none stays.
    int64_t made = 0;
    for (const Gear* item : ItemsUpTo(player, lastCode)) {
        const int64_t held = made + item->count;
        if (held > 0)
            GrantCopies(player, tables, *item, 0, receipt);
        // The remainder stays with the item and the quotient moves on, by the same sums as in
        // SynthesisYieldUpTo.
        FindGear(player, item->code)->count = static_cast<int>(held % CopiesOfASynthesis);
        made = held / CopiesOfASynthesis;
    }
    if (made + target->count > 0)
        GrantCopies(player, tables, *target, made, receipt);
    return receipt;
}

int64_t DismantleYieldOfAll(const PlayerData& player, const Tables& tables, std::span<const std::string> codes)
{
    int64_t yield = 0;
    for (const std::string& code : codes)
        if (const Gear* gear = FindGear(player, code); gear && CanBeDismantled(code))
            yield = SaturatingAdd(yield, DismantleYield(tables, code, gear->count));
    return yield;
}

GoodsReceipt DismantleAll(PlayerData& player, const Tables& tables, std::span<const std::string> codes)
{
    // The total is fixed before the counts are cleared, as it is computed from them.
    const int64_t yield = DismantleYieldOfAll(player, tables, codes);
    if (yield <= 0)
        return {};

    // Copies that bring nothing are kept.
    for (const std::string& code : codes)
        if (DismantleYieldOfAll(player, tables, {&code, 1}) > 0)
            FindGear(player, code)->count = 0;
    // A positive yield proves that there is a first code. Its list alone enters the receipt, so
    // the codes are expected to be of one kind.
    return GrantSoulStones(player, tables, codes.front(), yield);
}

} // namespace game
