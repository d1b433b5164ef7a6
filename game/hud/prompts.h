#pragma once

#include "engine/routine/routine.h"
#include "game/game.h"

// Small questions to the player, each in the message box.

namespace game {

/// Only a player who has no nickname is asked.
void ShowInputNickNamePopup();
void ShowInputCouponPopup();
/// Its reward comes by mail. The player is told either way.
Routine RedeemCoupon(std::string coupon);
/// Asks before it opens the community's page.
void ShowCafe();

} // namespace game
