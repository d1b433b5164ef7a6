#pragma once

#include "game/game.h"

namespace game {

/// Lets the player choose a nickname. The callback gets true once the server has taken it.
void ShowNickName(bool isCancel, std::function<void(bool isConfirm)> callback);

} // namespace game
