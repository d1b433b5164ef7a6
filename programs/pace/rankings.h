#pragma once

#include "programs/pace/model_player.h"

namespace game::pace {

/// As a day begins, among the made-up players: yesterday's reward, and on a Monday the week's reward and drop bonus.
void CloseRankings(ModelPlayer& player);

} // namespace game::pace
