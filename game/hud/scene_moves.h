#pragma once

#include "game/game.h"

// The ways out of a play scene. Each tells the scene of it first; see `HudEvent`.

namespace game {

/// With `isFirst` the town loads the player, as after the title.
void MoveTown(bool isFirst);
/// The town button. From the stage it saves first. False if the player is there already, which he is told.
bool GoingTown();
/// From the town or a raid's room, through a fade to black. A second call is ignored while the first is under way.
void EnterQuickStage(int64_t stage);
/// From a dungeon, at once.
void LeaveRunForStage(int64_t stage);
/// From a dungeon back to `SceneBase::enterType`. A player who has not won is told the mode's `defeatText`.
void GoPrevMoveScene(bool isVictory);

} // namespace game
