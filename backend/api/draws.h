#pragma once

#include "backend/api/call.h"

/// All that the server rolls, from the tables that the client shows its odds from.
namespace backend {

/// For diamonds, or for an advertisement.
void DrawEquipment(Call& call);
void DrawOrora(Call& call);
void PullSlotMachine(Call& call);
void DrawRaidItems(Call& call);

} // namespace backend
