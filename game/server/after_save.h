#pragma once

#include "game/server/change.h"

// What goes with a list's save and what follows it. It belongs to the list, so no screen has to know.

namespace game {

/// With the lists that always travel along: a level of the stats page also counts for a quest.
Change WithCompanions(Change change);

/// Redraws the goods bar and the pages of these lists, and works out the stats if one of them feeds them.
void RefreshHoldings(const Change& saved);

} // namespace game
