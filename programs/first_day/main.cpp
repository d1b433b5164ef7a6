/*
 * Runs a simulated player through the first day and reports how far he got. The game is seeded and
 * its clock set, then the player arrives, sits down at set hours and comes back the next morning.
 * Faults come in two ways, as logged errors through a trap and as exceptions that end the day, and
 * both become complaints that decide the exit status.
 */
#include "game/startup/boot.h"
#include "programs/first_day/newcomer.h"
#include "programs/options.h"
#include "programs/rhythm.h"

#include <iostream>

namespace {

constexpr std::string_view Usage = R"(usage: first_day [--seed 1] [--stage LAST] [--pictures FOLDER] [--tell 1]
A new player's first day by taps alone: three sittings of an hour, a night away, and the next morning. It tells when each
mission and each tenth stage is done, and ends early once the last stage is cleared.
The status is 1 if the player was stopped or misled, or the game logged an error. --tell 1 prints every tap.
)";

// In hours since the first start, as are the hours of the other sittings.
constexpr int NextMorning = 24;
constexpr std::string_view FirstStart = "2026-01-05T09:00:00";

struct Options {
    int seed = 1;
    int tell = 0;
    // Without the option there is no last stage to stop at.
    int stage = INT_MAX;
    std::string pictures;

    bool Read(int argc, char** argv)
    {
        return ReadOptions(argc, argv, {{"--seed", &seed}, {"--stage", &stage}, {"--tell", &tell}},
                           {{"--pictures", &pictures}});
    }
};

void Sit(first_day::Newcomer& player, int startHour, int minutes, int lastStage)
{
    if (player.ClearedStage() >= lastStage)
        return;
    // Hour 0 is the first start itself, where the player has just arrived and has nothing to
    // return from.
    if (startHour > 0)
        player.StayAwayUntil(std::chrono::hours(startHour));
    player.Sit(std::chrono::minutes(minutes), lastStage);
    player.Note(fmt::format("the sitting ends with stage {} cleared", player.ClearedStage()));
}

void Live(first_day::Newcomer& player, int lastStage)
{
    player.Arrive();
    for (const int hour : rhythm::SittingHours)
        Sit(player, hour, rhythm::MinutesOfASittingAtFirst, lastStage);
    Sit(player, NextMorning, rhythm::MinutesOfASittingLater, lastStage);
    // Either goal will do: a player who reaches the last stage early may leave missions open.
    if (player.ClearedStage() < lastStage && !player.HasFinishedMissions())
        throw std::runtime_error("has not come to the end of the missions");
}

} // namespace

int main(int argc, char** argv)
{
    Options options;
    if (!options.Read(argc, argv)) {
        std::cout << Usage;
        return 2;
    }

    engine::SetLowestLogLevel(engine::LogLevel::Error);
    driver::Driver driver(game::Boot);
    driver.Do(fmt::format("seed {}", options.seed));
    driver.platform.facts.language = "en_US";
    // Must come before the player is made, because he takes the clock's time at that moment as his
    // start.
    driver.Do(fmt::format("clock {}", FirstStart));

    first_day::Newcomer player(driver, options.pictures);
    if (options.tell)
        player.TellEveryTap();
    // Made after the player, and so gone before him, as it reports to him by reference.
    const engine::ErrorTrap trap([&](const std::string& line) { player.Complain(line); });
    try {
        Live(player, options.stage);
    } catch (const std::exception& error) {
        player.Complain(error.what());
        player.TakePicture("stopped");
        // Shows what was on screen when the player was stopped.
        std::cout << engine::VisibleTree();
    }
    return player.HasComplained();
}
