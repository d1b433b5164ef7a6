#pragma once

#include "game/data/wire/ranking.h"

namespace game {

/// The second boss's tiers, from the highest to the lowest, and what they pay.
void ShowMutationHelp(std::span<const DBData::DayTier> tiers);

} // namespace game
