#pragma once

#include "game/data/player_data.h"
#include "game/data/tables/gear_tables.h"
#include "game/gear/enhancement.h"

/// Whoever calls these saves `Upload::Ring` with the purse.
namespace game::Rings {

constexpr int MostWorn = 4;

/// None once it is dismantled. A reload may move a ring to another place, so screens remember only its `uuid`.
GameData::Ring* Find(PlayerData& player, std::string_view uuid);
/// The worn ones, then the others from the highest grade down, then the free places.
std::vector<GameData::Ring> InShownOrder(const PlayerData& player);
/// The row of its grade and main option.
const TableData::RingInfo* FindRow(const Tables& tables, const GameData::Ring& ring);

/// False, with nothing changed, if it would be one too many.
bool ToggleWorn(PlayerData& player, GameData::Ring& ring);

/// How many levels its sub-options have gained.
int64_t EnhanceCount(const GameData::Ring& ring);
/// The chance and the price of the next attempt; none at its maximum.
const TableData::RinglevelInfo* NextLevel(const Tables& tables, const GameData::Ring& ring);
bool CanPay(const PlayerData& player, const TableData::RinglevelInfo& level);
/// It is paid whatever comes of it. A success raises one sub-option, chosen at random.
Enhancement Enhance(PlayerData& player, const Tables& tables, GameData::Ring& ring, GameRandom& random);

/// In magic bricks.
int64_t DismantleYield(const Tables& tables, const GameData::Ring& ring);
/// Frees its place. False, with nothing changed, while it is locked or worn.
bool Dismantle(PlayerData& player, const Tables& tables, GameData::Ring& ring);

} // namespace game::Rings
