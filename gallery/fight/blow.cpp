#include "gallery/fight/blow.h"

#include "game/core/rand_util.h"

namespace gallery {
namespace {

constexpr double Spread = 0.12;
constexpr double CriticalChance = 22; ///< Of a hundred.
constexpr double CriticalFactor = 1.8;

constexpr int64_t Man = 10'000;
constexpr int64_t Eok = Man * Man;

} // namespace

Blow RollBlow(double attack, double percent)
{
    const bool critical = game::RandUtil::IsConnectSuccess(CriticalChance);
    const double luck = game::RandUtil::Range(1 - Spread, 1 + Spread);
    return {attack * percent / 100 * luck * (critical ? CriticalFactor : 1), critical};
}

std::string DamageText(double damage)
{
    const int64_t whole = std::llround(damage);
    if (whole < Eok)
        return std::to_string(whole);
    const int64_t mans = whole % Eok / Man;
    return mans == 0 ? fmt::format("{}억", whole / Eok) : fmt::format("{}억{}만", whole / Eok, mans);
}

} // namespace gallery
