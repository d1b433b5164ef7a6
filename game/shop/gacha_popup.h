#pragma once

#include "engine/routine/task.h"
#include "engine/widget/text.h"
#include "game/core/claim_guard.h"

// The server rolls a draw and the items are the player's before the popup reveals them. It keeps the guard while shown.

namespace game {

/// For a button: the count and its price.
Text DrawOfferText(std::string_view kind, int count);

/// Of "weapon", "armor", "hat" or "orora", for diamonds. A player who has too few is told so.
Task<> OpenGacha(std::string kind, int count, ClaimGuard guard);
/// The day's next bonus box.
Task<> OpenAdsGacha(ClaimGuard guard);

} // namespace game
