#pragma once

#include "game/game.h"

namespace game {

/// Shows the terms of service and the privacy policy. With `isCancel` they are only there to be read; without it the
/// player has to agree to both.
void ShowTerms(bool isCancel, std::function<void(bool isConfirm)> callback = {});

} // namespace game
