#pragma once

#include "engine/store/settings.h"
#include "game/core/secret.h"
#include "game/game.h"

namespace game::SystemUtil {

/// A random UUID, from the system's entropy: an id that followed from the World's seed could be guessed.
std::string NewGuid();

/// An id on which an account hangs, made on first use. A file of its own holds it as well, and brings it back when the
/// settings are damaged.
Secret LastingId(SettingsStore& settings, std::string_view key, std::string_view fileName);

/// This installation's guest id, made on first use. Off the phone it alone signs the player in.
Secret GetUUID();

/// The whole hours by which the player's time zone is ahead of UTC: "9", or "-5".
std::string GetCurrentUtcOffset();

/// Frees the assets that nobody holds any more.
void UnloadMemoryRelease();

} // namespace game::SystemUtil
