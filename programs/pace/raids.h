#pragma once

#include "programs/pace/model_player.h"

namespace game::pace {

/// Raids for as long as the tickets last, on the highest level that can be won alone. Tells the seconds it took.
double VisitRaids(ModelPlayer& player);

} // namespace game::pace
