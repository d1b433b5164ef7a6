#pragma once

#include "game/startup/canvas_title.h"

namespace game {

/// Once packs that had come could not be kept.
std::optional<Text> WhyPacksAreNotKept();

/// Downloads the packs that are new, then loads the tables, and has the canvas invite a touch.
/// If something is missing it tells the player and ends the game instead.
Routine PrepareAssets(View<UICanvasTitle> canvas);

} // namespace game
