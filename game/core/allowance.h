#pragma once

#include <algorithm>
#include <chrono>
#include <utility>

namespace game {

/// Limits how often something may be done: a stock that is whole at first, and grows back with time.
class Allowance {
public:
    constexpr Allowance(double perSecond, double most) : perSecond(perSecond), most(most) {}

    /// Adds what has grown back since the last time. A clock that was set back adds nothing.
    void Refill(double nowSeconds)
    {
        const double passed = std::max(nowSeconds - std::exchange(refilledAt, nowSeconds), 0.0);
        spent = std::max(spent - passed * perSecond, 0.0);
    }
    template <class Clock, class Duration>
    void Refill(std::chrono::time_point<Clock, Duration> now)
    {
        Refill(std::chrono::duration<double>(now.time_since_epoch()).count());
    }

    /// Takes nothing, and says no, if less is left.
    bool Spend(double amount = 1)
    {
        if (spent + amount > most)
            return false;
        spent += amount;
        return true;
    }

    bool IsWhole() const { return spent == 0; }

private:
    double perSecond;
    double most;
    double spent = 0;
    double refilledAt = 0;
};

} // namespace game
