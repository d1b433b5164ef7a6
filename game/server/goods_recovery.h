#pragma once

#include "game/server/change.h"

namespace game {

/// Takes back the goods that the server has refused in a save, and saves again.
void RecoveryGoodsItem(std::span<const DBData::GoodsItem> refused);

/// Redraws the goods bar and the pages of the gear that was saved, and works out the stats if any was.
void RefreshHoldings(const Change& saved);

} // namespace game
