/*
 * Turns a recipe into goods for the player. Craft first asks whether the price can be paid, then
 * works out the result, and only after that takes the materials and hands the result over. Ring
 * recipes branch off to CraftRing, which finds an empty slot and rolls the ring before it pays.
 * The order matters: with the payment placed after the other checks, a refusal costs the player
 * nothing.
 */
#include "game/equipment/crafting_rules.h"

#include "game/core/rand_util.h"
#include "game/core/weighted_draw.h"
#include "game/data/gear_kinds.h"
#include "game/data/materials.h"
#include "game/data/tables/tables.h"

namespace game {
namespace {

using GameData::Ring;
using TableData::ManufactureInfo;
using TableData::ManufactureRateInfo;

constexpr int FirstOptionLevel = 1;

template <class Row>
const Row* AnyOf(const std::vector<const Row*>& rows, GameRandom& random)
{
    // The size itself is passed as the upper bound, so this relies on the integer Range leaving
    // that bound out.
    return rows.empty() ? nullptr : rows[random.Range(0, static_cast<int>(rows.size()))];
}

const ManufactureRateInfo* CraftRingPickUp(const Tables& tables, std::string_view rateGroup, GameRandom& random)
{
    const auto rows = tables.manufactureRateInfoData.GetManufactureRateInfosToCode(rateGroup);
    if (rows.empty())
        return nullptr;
    const float roll = random.Range(0.0f, TotalWeight<float>(rows, &ManufactureRateInfo::rateValue));
    const ManufactureRateInfo* picked = PickWeighted(rows, &ManufactureRateInfo::rateValue, roll, RunningSum::Reaches,
                                                     HighestFirst(&ManufactureRateInfo::index));
    // If the weighted walk ends without a pick, the rows get equal chances, so a group that has
    // rows still gives one.
    return picked ? picked : AnyOf(rows, random);
}

std::optional<Crafted> CraftRing(PlayerData& player, const Tables& tables, const ManufactureInfo& recipe,
                                 GameRandom& random, std::string ringId)
{
    Ring* slot = FreeRingSlot(player);
    std::optional<Ring> ring = slot ? RollRing(tables, recipe.goodsType, random) : std::nullopt;
    // Each step runs only if the one before it succeeded, so a full box or a failed roll never
    // reaches Take.
    std::optional<GoodsReceipt> receipt = ring ? Materials::Of(recipe).Take(player) : std::nullopt;
    if (!receipt)
        return std::nullopt;

    ring->uuid = std::move(ringId);
    *slot = std::move(*ring);
    // The ring is written straight into its slot, which the receipt of the materials knows nothing
    // of, so its list is added by hand.
    receipt->lists.insert(Upload::Ring);
    return Crafted{std::move(*receipt), slot};
}

std::optional<GameData::GoodsItem> ResultOf(const PlayerData& player, const ManufactureInfo& recipe)
{
    if (recipe.type == CraftingType::AwakenCoin)
        return GameUtil::RewardLine("awaken_coin", "", recipe.goodsCount);
    if (recipe.type == CraftingType::Equip && FindGear(player, recipe.goodsType))
        return GameUtil::RewardLine("equip", recipe.goodsType, 1);
    // Other types end here without a result, and Craft then refuses before it takes anything.
    return std::nullopt;
}

} // namespace

Ring* FreeRingSlot(PlayerData& player)
{
    for (Ring& slot : player.ringList)
        if (slot.code.empty())
            return &slot;
    return nullptr;
}

std::optional<Ring> RollRing(const Tables& tables, std::string_view rateGroup, GameRandom& random)
{
    const ManufactureRateInfo* drawn = CraftRingPickUp(tables, rateGroup, random);
    const TableData::RingInfo* main = drawn ? AnyOf(tables.ringInfoData.FindAll(drawn->goodsCode), random) : nullptr;
    if (!main)
        return std::nullopt;

    // The main value is cut to a whole number, so a draw of 3.7 is stored as 3.
    Ring ring{.code = main->code,
              .option = {main->statType, FirstOptionLevel, std::trunc(random.Range(main->minValue, main->maxValue))}};
    auto candidates = tables.ringSubInfoData.Where(&TableData::RingSubInfo::level, FirstOptionLevel);
    while (std::ssize(ring.subOptions) < main->statCount) {
        const TableData::RingSubInfo* sub = AnyOf(candidates, random);
        if (!sub)
            return std::nullopt;
        ring.subOptions.push_back({sub->statType, FirstOptionLevel});
        // Dropping all rows of the drawn stat keeps the sub-options distinct. It also ends the
        // loop: the candidates shrink on each pass, and once they run out the roll fails.
        std::erase_if(candidates, [sub](const auto* row) { return row->statType == sub->statType; });
    }
    return ring;
}

bool IsPriceValid(const PlayerData& player, const ManufactureInfo& recipe)
{
    return (!recipe.material.empty() || recipe.type == CraftingType::Capsule) &&
           Materials::Of(recipe).Check(player) != Materials::Refusal::Lacking;
}

bool MakesSpareCopy(const PlayerData& player, const ManufactureInfo& recipe)
{
    const GameData::Gear* made = recipe.type == CraftingType::Equip ? FindGear(player, recipe.goodsType) : nullptr;
    // Gear not yet obtained is no spare, as the first copy unlocks it.
    return made && made->use && GearKind::Of(made->code)->upload != Upload::Orora;
}

std::optional<Crafted> Craft(PlayerData& player, const Tables& tables, const ManufactureInfo& recipe,
                             GameRandom& random, std::string ringId)
{
    if (!IsPriceValid(player, recipe))
        return std::nullopt;
    if (recipe.type == CraftingType::RingEquip)
        return CraftRing(player, tables, recipe, random, std::move(ringId));

    const std::optional<GameData::GoodsItem> result = ResultOf(player, recipe);
    std::optional<GoodsReceipt> receipt = result ? Materials::Of(recipe).Take(player) : std::nullopt;
    if (!receipt)
        return std::nullopt;
    GameUtil::ReceiveGoodsItem(player, tables, *result, *receipt);
    return Crafted{std::move(*receipt)};
}

} // namespace game
