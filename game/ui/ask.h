#pragma once

#include "engine/app/world.h"
#include "engine/routine/task.h"
#include "game/ui/messages.h"

/// The message box, for routines that wait for the player.
namespace game {

struct NetworkError;

/// Over when the box has closed, also by the back key. True if that was by this message's OK.
Task<bool> Ask(SystemMessage message, bool isStack = false);

Task<> TellAndEnd(Text text, Ending how);

/// The title is the one scene in which a request does not itself tell the player of a lost connection.
void TellIfOffline(const NetworkError& error);

} // namespace game
