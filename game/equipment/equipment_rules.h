#pragma once

#include "game/core/constants.h"
#include "game/data/reward_grant.h"

// What can be done with a weapon, an armor or a hat, which each rule knows by its code. None needs a World, and one
// that refuses has changed nothing. The "next" item is the one that follows in the player's list.

namespace game::TableData {
struct GearInfo;
}

namespace game {

constexpr int TopEquipLevel = IntDefine::MaxEquipLevel + IntDefine::MaxEquipWakenLevel;

/// The ward grade is only crafted, and is neither synthesized nor dismantled.
bool IsWardGrade(std::string_view code);
/// Mythic items are too precious for it as well.
bool CanBeDismantled(std::string_view code);

/// Puts an item on in place of the other of its kind, or takes it off. It serves orora too.
bool ToggleWorn(PlayerData& player, std::string_view code);

/// The row of a level from the table of the item's kind, or none.
const TableData::GearInfo* FindGearInfo(const Tables& tables, std::string_view code, int level);

/// The price of an item's next level.
struct UpgradeInfo {
    const Currency* currency;
    int cost;

    bool IsAwakening() const { return currency->type == MoneyType::AwakenCoin; }
    bool IsCoveredBy(const GameData::Goods& goods) const { return currency->Held(goods) >= cost; }
};

/// None at the top level, and for a level that the table does not price.
std::optional<UpgradeInfo> GetUpgradeInfo(const Tables& tables, const GameData::Gear& gear);
/// Pays for one level, of enhancement or of awakening.
bool Enhance(PlayerData& player, const Tables& tables, std::string_view code);

/// What synthesis makes of an item, or none.
const GameData::Gear* SynthesisTarget(const PlayerData& player, std::string_view code);
/// Makes `count` of the next item, each of four copies.
std::optional<GoodsReceipt> Synthesize(PlayerData& player, const Tables& tables, std::string_view code, int count);

int64_t DismantleYield(const Tables& tables, std::string_view code, int count);
/// Turns copies into soul stones. The last copy may go, even of what is worn.
std::optional<GoodsReceipt> Dismantle(PlayerData& player, const Tables& tables, std::string_view code, int count);

// A batch costs the same for any number of copies.

/// The player's list from its first item up to this one; none if it lacks the code.
std::vector<const GameData::Gear*> ItemsUpTo(const PlayerData& player, std::string_view lastCode);

/// Those of them that have been obtained and have copies enough.
std::vector<const GameData::Gear*> ItemsToSynthesize(const PlayerData& player, std::string_view lastCode);
/// How many of the item after `lastCode` come out of all up to it, as what each makes counts towards the next one's
/// synthesis.
int64_t SynthesisYieldUpTo(const PlayerData& player, std::string_view lastCode);
GoodsReceipt SynthesizeUpTo(PlayerData& player, const Tables& tables, std::string_view lastCode);

/// In soul stones, for all copies of these items of one kind.
int64_t DismantleYieldOfAll(const PlayerData& player, const Tables& tables, std::span<const std::string> codes);
GoodsReceipt DismantleAll(PlayerData& player, const Tables& tables, std::span<const std::string> codes);

} // namespace game
