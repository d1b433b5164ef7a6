#pragma once

namespace game {

/// Sets `DataManager::sleepModeTime` back to the whole wait that the player has chosen.
void RestartSleepCountdown();

} // namespace game
