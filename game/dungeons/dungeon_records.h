#pragma once

#include "game/data/reward_grant.h"
#include "game/data/tables/tables.h"

// What the payments of all dungeons share.

namespace game {

/// A player who lacks the record gets a new one.
DBData::Dungeon& DungeonRecord(PlayerData& player, std::string_view type);
/// That of a dungeon with entries by the day. A player who lacks it gets one without entries, which the next day fills.
GameData::DailyResetDungeon& DailyRecord(PlayerData& player, std::string_view dungeonCode);

void SpendKeys(PlayerData& player, int count, GoodsReceipt& receipt);
/// By how much the player's artifact of that type multiplies a reward; 1 without it.
double ArtifactFactor(const PlayerData& player, const Tables& tables, std::string_view artifactType);

} // namespace game
