#pragma once

#include "game/dungeons/dungeon_records.h"

// What the three dungeons pay that take a key: defense, infinite defense and the supply raid. The keys are taken with
// the payment, and the caller has seen to it that there are enough.

namespace game {

constexpr std::string_view DefenseRecord = "defense";
constexpr std::string_view InfiniteDefenseRecord = "infinite_defense";
constexpr std::string_view SupplyRecord = "supply";

/// Only then can the dungeon be swept.
bool HasBestRun(const DBData::Dungeon& record);

struct DefenseRun {
    int64_t kills = 0;
    int64_t stones = 0;  ///< Moon stones, without the bonus.
    bool isFull = false; ///< Every runner was killed.

    int64_t Bonus() const;
};

/// The one with the most stones, which a sweep pays again.
DefenseRun BestDefenseRun(PlayerData& player);
/// Takes a played run into the record.
void RecordDefense(PlayerData& player, const Tables& tables, int level, const DefenseRun& run);
GoodsReceipt PayDefense(PlayerData& player, const Tables& tables, const DefenseRun& run);

/// For one key, whatever the kills.
int InfiniteDefenseBags(const Tables& tables);
void RecordInfiniteDefense(PlayerData& player, const Tables& tables, int64_t kills);
GoodsReceipt PayInfiniteDefense(PlayerData& player, const Tables& tables, int times);

/// The magic stones for so many hits on the cart: by the best stage, and with the artifact's bonus.
int64_t SupplyStones(const PlayerData& player, const Tables& tables, int64_t hits);
void RecordSupply(PlayerData& player, const Tables& tables, int64_t hits);
GoodsReceipt PaySupply(PlayerData& player, const Tables& tables, int64_t hits);

} // namespace game
