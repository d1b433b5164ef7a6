#pragma once

#include "driver/driver.h"
#include "engine/app/random.h"
#include "programs/week/ledger.h"
#include "programs/week/sights.h"

namespace week {

/// A player who presses whatever is on the screen, the less tried the sooner, and to whom every mishap happens.
/// Each step throws a `std::runtime_error` if the game breaks a promise.
class Fidget {
public:
    Fidget(driver::Driver& driver, Sights& sights, std::string name, uint64_t seed);

    void Start(std::chrono::seconds later);
    /// One press, key, errand or mishap, and a wait. Of several players, each waits only his share.
    void Act(int players);
    /// Makes a raid's room or joins the one that is listed, if the game lets him.
    void JoinRaid(bool isHost, bool isAlone);
    void StartRaid();
    /// With all mishaps over, finds its way back to the HUD, and closes the game.
    void Leave();

    const std::string name;
    std::string nickname; ///< In the game, as of the last time that he left.
    Ledger ledger;
    bool tellsSteps = false;

private:
    void TakeUp();
    void Do(const std::string& command);
    void Wait(double seconds);
    /// Among the widgets whose path contains `within`.
    void PressSomething(std::string_view within = "");
    void Operate(const engine::Reachable& widget);
    void Mishap();
    void Mend();
    void GoHome();
    static game::SceneType CurrentScene();
    bool Chance(int percent) { return random.Range(0, 100) < percent; }

    // errands.cpp
    void RunErrand();
    void VisitSpot(std::string_view spot);
    void LookAround(std::string_view within);
    void WalkTo(std::string_view spot);
    void SwitchAutoOn();
    bool Try(const std::string& command);
    bool Tap(std::initializer_list<std::string_view> paths);

    driver::Driver& driver;
    Sights& sights;
    engine::Random random;
    std::string lastPressed;
    std::set<std::string> lastInReach;
    engine::Ref<engine::Mortal> run; ///< Ends with the World that is being watched.
};

} // namespace week
