#pragma once

#include "game/startup/canvas_title.h"

namespace game {

/// Downloads the packs that are new, then loads the tables, and answers.
/// If something is missing it tells the player and ends the game instead.
Routine PrepareAssets(UICanvasTitle& canvas, Answer<> ready);

} // namespace game
