#pragma once

#include "engine/app/world.h"
#include "engine/routine/task.h"
#include "game/ui/messages.h"

/// The message box, for routines that wait for the player.
namespace game {

/// Over when the box has closed, also by the back key. True if that was by this message's OK.
Task<bool> Ask(SystemMessage message, bool isStack = false);

Task<> TellAndEnd(Text text, Ending how);
/// For what the game cannot start without. The box names the address that did not answer.
Task<> TellOfflineAndQuit();

} // namespace game
