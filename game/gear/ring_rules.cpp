/*
 * Holds the rules for finding, ordering, wearing, enhancing and dismantling rings. A ring has no
 * level of its own: EnhanceCount adds up what its sub-options have gained, and NextLevel uses that
 * sum to choose the row with price and chance. Enhance then takes the price and rolls.
 */
#include "game/gear/ring_rules.h"

#include "game/core/constants.h"
#include "game/data/tables/tables.h"

namespace game::Rings {
namespace {

using GameData::Ring;

bool CanRise(const Ring::Option& option)
{
    return option.level < IntDefine::MaxRingSubLevel;
}

} // namespace

Ring* Find(PlayerData& player, std::string_view uuid)
{
    for (Ring& ring : player.ringList)
        if (!ring.code.empty() && ring.uuid == uuid)
            return &ring;
    return nullptr;
}

std::vector<Ring> InShownOrder(const PlayerData& player)
{
    std::vector<Ring> rings = player.ringList.ToVector();
    std::ranges::stable_sort(rings, [](const Ring& one, const Ring& other) {
        // The sides are swapped for `own` and `code`, which therefore run downwards, while `uuid`
        // runs upwards to settle ties.
        return std::tie(other.own, other.code, one.uuid) < std::tie(one.own, one.code, other.uuid);
    });
    return rings;
}

const TableData::RingInfo* FindRow(const Tables& tables, const Ring& ring)
{
    return tables.ringInfoData.FindIf(
        [&](const TableData::RingInfo& row) { return row.code == ring.code && row.statType == ring.option.statsType; });
}

bool ToggleWorn(PlayerData& player, Ring& ring)
{
    // The limit is tested just for putting on: with four worn a fifth is refused, but any of them
    // can be taken off.
    if (!ring.own && std::ranges::count_if(player.ringList, &Ring::own) >= MostWorn)
        return false;
    ring.own = !ring.own;
    return true;
}

int64_t EnhanceCount(const Ring& ring)
{
    int64_t count = 0;
    for (const Ring::Option& option : ring.subOptions)
        count += int64_t{option.level} - 1;
    return count;
}

const TableData::RinglevelInfo* NextLevel(const Tables& tables, const Ring& ring)
{
    const TableData::RingInfo* row = FindRow(tables, ring);
    // Either limit ends it: the ring's own upgradeCount, or every sub-option at its highest level.
    // Without a row just the second applies.
    if ((row && EnhanceCount(ring) >= row->upgradeCount) || std::ranges::none_of(ring.subOptions, CanRise))
        return nullptr;
    return tables.ringLevelInfoData.Find(EnhanceCount(ring) + 1);
}

bool CanPay(const PlayerData& player, const TableData::RinglevelInfo& level)
{
    return player.goods.linkCoin >= level.cost_link_coin && player.goods.artifact3Coin >= level.cost_artifact3_coin;
}

Enhancement Enhance(PlayerData& player, const Tables& tables, Ring& ring, GameRandom& random)
{
    const TableData::RinglevelInfo* level = NextLevel(tables, ring);
    if (!level)
        return Enhancement::AtMaximum;
    if (!CanPay(player, *level))
        return Enhancement::Lacking;

    player.goods.linkCoin -= level->cost_link_coin;
    player.goods.artifact3Coin -= level->cost_artifact3_coin;
    if (!Succeeds(level->successValue, random))
        return Enhancement::Failed;

    // NextLevel has made sure that at least one sub-option can rise, so this list isn't empty when
    // the index is drawn.
    std::vector<Ring::Option*> open;
    for (Ring::Option& option : ring.subOptions)
        if (CanRise(option))
            open.push_back(&option);
    ++open[random.Range(0, static_cast<int>(open.size()))]->level;
    return Enhancement::Raised;
}

int64_t DismantleYield(const Tables& tables, const Ring& ring)
{
    const TableData::EquipInfo* item = tables.equipInfoData.GetEquipInfo(ring.code);
    int64_t yield = item ? item->dismantle : 0;
    for (const Ring::Option& option : ring.subOptions)
        if (const auto* level = option.level > 1 ? tables.ringLevelInfoData.Find(option.level - 1) : nullptr)
            yield += level->dismantle;
    return yield;
}

bool Dismantle(PlayerData& player, const Tables& tables, Ring& ring)
{
    if (ring.isLock || ring.own)
        return false;
    // The yield is read from the ring, so it must be paid out before the place is cleared.
    player.CalculateMoney(MoneyType::Artifact3Coin, DismantleYield(tables, ring));
    ring = {};
    return true;
}

} // namespace game::Rings
