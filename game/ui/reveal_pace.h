#pragma once

namespace game {

/// How fast things that were drawn come to light, in seconds.
struct RevealPace {
    double before;
    double item;
    double row; ///< Where there are many, a whole row comes at once.
};

constexpr RevealPace UsualReveal{0.8, 0.05, 0.2};
constexpr RevealPace FastReveal{0.27, 0.01, 0.04};

} // namespace game
