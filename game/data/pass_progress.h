#pragma once

#include "game/data/player_data.h"

namespace game {

/// How far the player has come on one of the three passes.
struct PassProgress {
    int64_t points = 0; ///< Hits of today, the best stage, or the event coins held.
    int pointsPerStep = 0;
    bool isPaid = false; ///< The pass is bought; for the day's, the player is free of advertisements.

    /// Of "day", "season" or "event".
    static PassProgress Of(const PlayerData& player, const Tables& tables, std::string_view pass);

    int64_t GoalOf(const GameData::PassState& step) const { return int64_t{pointsPerStep} * step.index; }
    bool HasReached(const GameData::PassState& step) const { return points >= GoalOf(step); }
};

} // namespace game
