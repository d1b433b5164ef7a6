#pragma once

#include "game/core/secret.h"
#include "game/game.h"

namespace game::SystemUtil {

/// A random UUID, from the system's entropy: an id that followed from the World's seed could be guessed.
std::string NewGuid();

/// This installation's guest id, made on first use. Off the phone it alone signs the player in.
Secret GetUUID();

/// Frees the assets that nobody holds any more.
void UnloadMemoryRelease();

} // namespace game::SystemUtil
