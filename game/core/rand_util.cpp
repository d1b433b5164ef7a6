/*
 * Turns raw 32-bit draws into numbers within a range; the shared sequence is one for each World,
 * seeded by its platform. Respawn positions come from the engine's generator instead.
 */
#include "game/core/rand_util.h"

#include "engine/app/world.h"

namespace game {
namespace {

constexpr float HitEffectStray = 0.1f;
constexpr float RespawnRadius = 7.8f;

struct WorldRandom : GameRandom {
    WorldRandom() : GameRandom(World::Current().platform.seed) {}
};

} // namespace

double GameRandom::Range(double min, double max)
{
    if (max < min) {
        LogError("No random number lies from {} to {}", min, max);
        return min;
    }
    // The draw's share of 2^32 is always below 1.
    return min + (max - min) * source.Next() / 0x1p32;
}

int64_t GameRandom::WholeNumber(int64_t min, int64_t max)
{
    if (max <= min) {
        LogError("No random whole number lies from {} to below {}", min, max);
        return min;
    }
    const auto count = static_cast<uint32_t>(max - min);
    // With 6 values this is 4, so draws 0 to 3 are thrown away and the rest split evenly among the
    // six.
    const uint32_t unfairDraws = -count % count; // 2^32 mod count
    uint32_t draw = source.Next();
    while (draw < unfairDraws)
        draw = source.Next();
    return min + draw % count;
}

GameRandom& RandUtil::Shared()
{
    return Service<WorldRandom>();
}

float GameUtil::RandInterval()
{
    return RandUtil::Range(-HitEffectStray, HitEffectStray);
}

Vec2 GameUtil::MapRandomPosition()
{
    return EngineRandom().PointInCircle(RespawnRadius);
}

} // namespace game
