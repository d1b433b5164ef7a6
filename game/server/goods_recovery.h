#pragma once

#include "game/server/change.h"

namespace game {

/// Takes back the goods that the server has refused in a save, and saves again.
void RecoveryGoodsItem(std::span<const DBData::GoodsItem> refused);

} // namespace game
