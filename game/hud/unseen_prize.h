#pragma once

#include "game/game.h"

namespace game {

/// What the purse holds already while the player still waits to see it: `Service<UnseenPrize>()`. The goods bar leaves
/// it out.
struct UnseenPrize {
    std::string currency; ///< Its code in rewards, if it is one.
    double amount = 0;

    /// Until the guard ends.
    [[nodiscard]] static auto Hide(std::string currency, double amount)
    {
        Service<UnseenPrize>() = {std::move(currency), amount};
        return ScopeGuard([] { Service<UnseenPrize>() = {}; });
    }
};

} // namespace game
