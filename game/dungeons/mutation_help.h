#pragma once

namespace game {

/// The second boss's tiers and what they pay.
void ShowMutationHelp();

} // namespace game
