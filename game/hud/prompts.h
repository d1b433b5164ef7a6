#pragma once

#include "game/game.h"

// Small questions to the player, each in the message box.

namespace game {

/// Only a player who has no nickname is asked.
void ShowInputNickNamePopup();
void ShowInputCouponPopup();
/// Asks before it opens the community's page.
void ShowCafe();

} // namespace game
