#pragma once

#include "engine/app/random.h"
#include "game/game.h"

namespace game {

/// The random numbers of the game's rules. A rule takes one as an argument, so that a test can hand it its own.
/// A range that is upside down, or holds no whole number, is logged and gives `min`.
class GameRandom {
public:
    explicit GameRandom(uint64_t seed) : source(seed, Stream) {}

    /// `max` can come, through rounding.
    float Range(float min, float max) { return static_cast<float>(Range(double{min}, double{max})); }
    /// Never `max`.
    double Range(double min, double max);
    /// Never `max`; all others are exactly as likely.
    int Range(int min, int max) { return static_cast<int>(WholeNumber(min, max)); }
    uint32_t Range(uint32_t min, uint32_t max) { return static_cast<uint32_t>(WholeNumber(min, max)); }

    bool LuckyDraw() { return source.Next() & 1; }

    /// True in so many of a hundred cases.
    bool IsConnectSuccess(double rate) { return rate >= Range(0, 100) + 1; }

private:
    static constexpr uint64_t Stream = 1; ///< The engine's own is 0.

    int64_t WholeNumber(int64_t min, int64_t max);

    Random source;
};

namespace RandUtil {

/// The current World's one sequence, from which everything below draws.
GameRandom& Shared();

template <class Number>
Number Range(Number min, Number max)
{
    return Shared().Range(min, max);
}

inline bool LuckyDraw()
{
    return Shared().LuckyDraw();
}

} // namespace RandUtil

namespace GameUtil {

inline bool IsConnectSuccess(double rate)
{
    return RandUtil::Shared().IsConnectSuccess(rate);
}

/// How far a hit effect strays from its target.
float RandInterval();

/// Where a monster comes back. It draws from the engine's stream, so it never shifts a roll.
Vec2 MapRandomPosition();

} // namespace GameUtil

} // namespace game
