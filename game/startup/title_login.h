#pragma once

#include "game/startup/canvas_title.h"

namespace game {

/// Logs in to the game server: on a phone with a Google or Apple account, elsewhere as this device's guest.
/// False after an error that ends the game, of which the player has been told.
Task<bool> Login(View<UICanvasTitle> canvas);

} // namespace game
