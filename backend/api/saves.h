#pragma once

#include "backend/api/call.h"

/// The player's lists and purse, on their way in and out.
namespace backend {

/// The whole player, or the part that the field "read" names.
void ReadPlayer(Call& call);
void SaveItems(Call& call);
void SaveMoney(Call& call);
/// Stores every list that the form carries.
void SaveLists(Call& call);

} // namespace backend
