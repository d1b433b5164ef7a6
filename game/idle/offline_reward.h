#pragma once

#include "game/idle/idle_income.h"

namespace game {

/// What the time away has brought.
struct OfflineReward {
    Minutes paid{0};
    IdleIncome income;
    GoodsReceipt receipt;
};

/// Gives it to the player; empty if there is nothing to pay for. In the same step, the receipt has to go out with
/// `SaveOfflineReward`, which notes that the time is paid.
OfflineReward ReceiveOfflineReward();

} // namespace game
