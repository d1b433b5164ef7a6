#pragma once

#include "game/game.h"

#include <list>

namespace game {

/// What the purse holds already while the player still waits to see it. The goods bar leaves out all of them:
/// `Service<std::list<UnseenPrize>>()`.
struct UnseenPrize {
    std::string currency; ///< Its code in rewards, if it is one.
    double amount = 0;

    /// Until the guard ends.
    [[nodiscard]] static auto Hide(std::string currency, double amount)
    {
        auto& hidden = Service<std::list<UnseenPrize>>();
        const auto prize = hidden.insert(hidden.end(), {std::move(currency), amount});
        return ScopeGuard([prize] { Service<std::list<UnseenPrize>>().erase(prize); });
    }
};

} // namespace game
