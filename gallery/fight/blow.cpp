/*
 * Rolls the damage of a blow and puts it into words.
 */
#include "gallery/fight/blow.h"

#include "engine/app/random.h"

namespace gallery {
namespace {

constexpr float Spread = 0.12f;
constexpr int CriticalPercent = 22;
constexpr double CriticalFactor = 1.8;

constexpr int64_t Man = 10'000;
constexpr int64_t Eok = Man * Man;

} // namespace

Blow RollBlow(double attack, double percent)
{
    const bool critical = EngineRandom().Range(0, 100) < CriticalPercent;
    const double luck = EngineRandom().Range(1 - Spread, 1 + Spread);
    // An attack of 1000 at 150 percent gives about 1320 to 1680, times 1.8 if critical.
    return {attack * percent / 100 * luck * (critical ? CriticalFactor : 1), critical};
}

Text DamageText(double damage)
{
    const int64_t whole = std::llround(damage);
    if (whole < Eok)
        return Raw(std::to_string(whole));
    // 123,456,789 gives 1 and 2345; the last four digits are dropped.
    return Tr("{0}억{1}만", whole / Eok, whole % Eok / Man);
}

} // namespace gallery
