#pragma once

#include "game/data/reward_grant.h"

namespace game {

/// The two ways of using up the copies of a weapon, armor or hat.
enum class EquipExpectationType { Synthesis, Dismantle };

/// Previews a batch of items of one kind, and carries it out if the player agrees. Dismantling uses up just these;
/// synthesis goes through all of the kind up to the last of them.
void ShowEquipExpectation(EquipExpectationType type, const std::vector<const GameData::Gear*>& list);

// What a batch shares with a single synthesis or dismantling, also that of an orora or a ring.

/// Says so, if the server has shut it.
bool IsShut(EquipExpectationType type);
/// Tells the player that there is nothing to use up.
void RefuseForLack(EquipExpectationType type);
/// Feeds the tutorial and the daily quest with `points`, and the event with `eventPoints`; these counts are saved.
void CountExchange(EquipExpectationType type, int points, int eventPoints);
/// Counts it and has it saved.
void BookExchange(EquipExpectationType type, const GoodsReceipt& receipt, int points, int eventPoints);
void AnnounceDone(EquipExpectationType type);

} // namespace game
