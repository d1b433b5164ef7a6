#pragma once

#include "game/data/player_data.h"
#include "game/gear/enhancement.h"

/// An orora is worn as equipment is, with `ToggleWorn`. Whoever calls these saves `Upload::Orora` with the purse.
namespace game::Ororas {

/// Why it cannot gain a level now, if it cannot.
std::optional<Enhancement> Obstacle(const PlayerData& player, const Tables& tables, const GameData::Orora& orora);
/// A level takes force stones and one copy, though it may ask to see more. It never fails.
Enhancement Enhance(PlayerData& player, const Tables& tables, GameData::Orora& orora);

/// The force stones that so many copies leave.
double DismantleYield(const Tables& tables, const GameData::Orora& orora, int copies);
/// False, with nothing changed, unless there are so many.
bool Dismantle(PlayerData& player, const Tables& tables, GameData::Orora& orora, int copies);

} // namespace game::Ororas
