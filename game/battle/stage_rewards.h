#pragma once

#include "game/data/tables/combat_tables.h"

// What the player gains on the stage. It changes his records only; the scheduler saves them.

namespace game {

/// The gold of one kill, with his gold stat, the hot time, the ad removal and the gold buff.
double GoldOfKill(const TableData::StageInfo& stage, bool isBoss);
/// The same without the hot time.
double GoldOfKillWhileAway(const TableData::StageInfo& stage);

/// Gold, the page of the book, and the rolls for an event coin, a piece of gear and magic stones.
void PayForKill(const TableData::StageInfo& stage, int64_t monsterCode, bool isBoss, Vec2 position);

/// Tells of the features that open with this stage, on its first clear.
void AnnounceUnlocks(int stageNo);
/// The steps of the tutorial and the guide that ask for this stage, and the report of how far players get.
void CountStageClear(int stageNo);

} // namespace game
