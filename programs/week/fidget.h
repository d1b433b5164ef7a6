#pragma once

#include "driver/driver.h"
#include "engine/app/random.h"
#include "programs/week/ledger.h"

#include <set>

namespace week {

/// What all players of a run have met.
struct Sights {
    std::map<std::string, int> pressesByPath;
    std::map<std::string, std::string> flawsByPath;
};

/// A player who presses whatever is on the screen, the less tried the sooner, and to whom every mishap happens.
/// Each step throws a `std::runtime_error` if the game breaks a promise.
class Fidget {
public:
    Fidget(driver::Driver& driver, Sights& sights, std::string name, uint64_t seed);

    void Start(std::chrono::seconds later);
    /// One press, key, wait or mishap.
    void Act();
    /// With all mishaps over, finds its way back to the HUD, and closes the game.
    void Leave();

    const std::string name;
    bool tellsSteps = false;

private:
    void TakeUp();
    void Do(const std::string& command);
    void Wait(double seconds);
    void PressSomething();
    void Mishap();
    bool IsHome();
    bool Chance(int percent) { return random.Range(0, 100) < percent; }

    driver::Driver& driver;
    Sights& sights;
    engine::Random random;
    Ledger ledger;
    engine::Ref<engine::Mortal> run; ///< Ends with the World that is being watched.
};

} // namespace week
