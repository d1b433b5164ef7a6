#pragma once

#include "game/data/stats/compute_stats.h"

namespace game {

/// The job and ability pages of the dungeon that is being played, which every refresh of the stats goes by. They are
/// kept apart from the player's records, so that no reply that arrives during the run can change them.
struct ModePages {
    StatPages pages;
};

} // namespace game
