#pragma once

#include "game/data/attempt.h"
#include "game/data/reward_grant.h"
#include "game/data/tables/growth_tables.h"

namespace game {

class GameRandom;

// Skills and potentials, which materials open once

inline bool OpensSkill(const TableData::ExOpenInfo& row)
{
    return row.type == "skill";
}

bool IsOpened(const PlayerData& player, const TableData::ExOpenInfo& row);
/// A skill is then learnt at level 1. The receipt names all that has changed.
Attempt<GoodsReceipt> OpenWithMaterials(PlayerData& player, const TableData::ExOpenInfo& row);

// Systems, of which soul stones raise one at random

constexpr int SystemOpeningPrice = 10'000;

/// The systems below their last level, in the table's order.
std::vector<const TableData::SystemOpenInfo*> SystemsThatCanRise(const PlayerData& player, const Tables& tables);
/// Tells which one has risen.
Attempt<const TableData::SystemOpenInfo*> OpenSystem(PlayerData& player, const Tables& tables, GameRandom& random);

} // namespace game
