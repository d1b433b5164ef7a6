#pragma once

#include "game/server/change.h"

// What goes with a list's save, and what shows its change. It belongs to the list, so no screen has to know.

namespace game {

/// While a screen is open in which weapons, armor and hats are enhanced, used up or crafted, their changes leave the
/// stats alone, and leaving it works them out. Such a screen tells `Service<GearWork>()` of both.
class GearWork {
public:
    void Begin() { ++openScreens; }
    void End();
    bool IsUnderWay() const { return openScreens > 0; }

private:
    int openScreens = 0;
};

/// With the lists that always travel along: a level of the stats page also counts for a quest.
Change WithCompanions(Change change);

/// Redraws the goods bar and the pages of these lists, and works out the stats if one of them feeds them.
void RefreshHoldings(const Change& change);

} // namespace game
