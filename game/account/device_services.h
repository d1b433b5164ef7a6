#pragma once

namespace game {

/// Part of every boot: analytics, push messages and the games service then run until the game ends.
void StartDeviceServices();

} // namespace game
