#pragma once

#include "game/data/player_data.h"

namespace week {

/// A number in a player's records that only ever rises.
struct Mark {
    enum Kind {
        Growth,
        Loot,       ///< A monster may drop it, and then it waits for its turn to be saved.
        Claim,      ///< It rises when a reward is taken.
        DailyClaim, ///< Likewise, but a new day may set it back.
        KindCount,
    };

    Kind kind;
    std::string_view what;
    std::variant<std::string_view, int64_t> which;
    double value;

    std::string Name() const;
};

using MarkVisitor = std::function<void(const Mark&)>;

void ForEachClaim(const game::PlayerData& player, const MarkVisitor& visit);
void ForEachGrowth(const game::PlayerData& player, const MarkVisitor& visit);

} // namespace week
