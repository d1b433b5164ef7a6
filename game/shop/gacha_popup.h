#pragma once

#include "engine/routine/task.h"
#include "engine/widget/button.h"
#include "game/core/claim_guard.h"

// The server rolls a draw and the items are the player's before the popup reveals them. It keeps the guard while shown.

namespace game {

/// Writes the count and its price on the button, which is grey if the player has too few diamonds.
void ShowDrawOffer(Button& button, std::string_view kind, int count, std::string_view look = "buyButton");

/// Of "weapon", "armor", "hat" or "orora", for diamonds. A player who has too few is told so.
Task<> OpenGacha(std::string kind, int count, ClaimGuard guard);
/// The day's next bonus box.
Task<> OpenAdsGacha(ClaimGuard guard);

} // namespace game
