#pragma once

#include "game/game.h"

namespace game {

/// Keeps a second claim, purchase, draw or craft from starting while one is under way:
///
///     const ClaimGuard guard = ClaimGuard::Take();
///     if (!guard)
///         co_return;
///
/// It lets go when it and all its copies are gone, so also when its routine fails or is stopped. A claim that goes on
/// in a callback or in another window hands a copy to that.
class [[nodiscard]] ClaimGuard {
public:
    /// An empty guard if another claim is under way.
    static ClaimGuard Take();
    static bool IsTaken();

    explicit operator bool() const { return claim != nullptr; }

private:
    std::shared_ptr<void> claim;
};

} // namespace game
