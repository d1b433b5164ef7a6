#pragma once

#include "game/game.h"

namespace game::SystemUtil {

/// This installation's guest id, made on first use. Off the phone it alone signs the player in: never log it.
std::string GetUUID();

/// Frees the assets that nobody holds any more.
void UnloadMemoryRelease();

} // namespace game::SystemUtil
