#pragma once

#include "game/core/option.h"
#include "game/game.h"

namespace game {

/// What sounds, saves and the fight need to know of the sleep screen: `Service<SleepState>().sleepMode`.
struct SleepState {
    bool sleepMode = false; ///< It is open, so hits need not be shown.
    int sleepModeTime = 0;  ///< Seconds until it opens by itself, or -1 for never.
    int contentPopups = 0;  ///< How many of the dungeons' popups are open; they halt the countdown.
};

namespace PrefsKey {
/// 0 to 2: for 5, 10 or 15 minutes.
constexpr Option<int> OfflineKillTime{"saved_is_offlinekill_timee", 2};
} // namespace PrefsKey

/// Sets `sleepModeTime` back to the whole wait that the player has chosen.
void RestartSleepCountdown();

} // namespace game
