#pragma once

#include "programs/pace/model_player.h"

namespace game::pace {

/// Climbs the towers as far as they can be won, and uses the day's entries and all keys. Tells the seconds it took.
double VisitDungeons(ModelPlayer& player);

} // namespace game::pace
