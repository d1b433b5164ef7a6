#pragma once

#include "game/core/singletons.h"

namespace game {

/// Keeps a double tap from buying twice.
class StoreBuyGuard : public Singletons<StoreBuyGuard> {
public:
    /// Frees the buy buttons after a moment.
    void StoreBuyInvoke()
    {
        CallLater("free the buttons", GuardSeconds, [this] { storeBuyStatus = true; });
    }

    bool storeBuyStatus = true; ///< Buy buttons may start a purchase.

private:
    static constexpr double GuardSeconds = 0.5;
};

} // namespace game
