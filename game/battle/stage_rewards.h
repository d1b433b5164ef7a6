#pragma once

#include "game/data/player_data.h"
#include "game/data/stats/combat_stats.h"
#include "game/data/tables/combat_tables.h"

// What the player gains on the stage. It changes his records only; the scheduler saves them.

namespace game {

/// A boss brings so many times the gold of a monster.
constexpr double BossGoldFactor = 10;
/// The gold of one kill, with his gold stat, the hot time, the ad removal and the gold buff.
double GoldOfKill(const TableData::StageInfo& stage, bool isBoss);
/// The same without the hot time, for a hero with these stats.
double GoldOfKillWhileAway(const TableData::StageInfo& stage, const CombatStats& stats);

/// From this balance on, kills drop no event coins.
constexpr int64_t MostEventCoins = 80'000;

struct GoldBuffs {
    bool isHotTime = false;
    bool isAdFree = false;
    bool hasGoldBuff = false;
};

/// What a stage's gold for a kill is multiplied by.
double GoldFactor(const CombatStats& stats, GoldBuffs buffs);

/// What a kill may drop, each in percent.
struct DropRates {
    double eventCoin = 0;
    double gear = 0;
    double magicStones = 0;
};
DropRates DropRatesOn(const TableData::StageInfo& stage, const PlayerData& player, const CombatStats& stats,
                      const Tables& tables);
/// The codes of the weapon, the hat and the armor, which are equally likely.
std::array<std::string, 3> GearDroppedOn(const TableData::StageInfo& stage);

/// Gold, the page of the book, and the rolls for an event coin, a piece of gear and magic stones.
void PayForKill(const TableData::StageInfo& stage, int64_t monsterCode, bool isBoss, Vec2 position);

/// Tells of the features that open with this stage, on its first clear.
void AnnounceUnlocks(int stageNo);
/// The steps of the tutorial and the guide that ask for this stage, and the report of how far players get.
void CountStageClear(int stageNo);

} // namespace game
