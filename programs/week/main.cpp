#include "engine/asset/digest.h"
#include "game/startup/boot.h"
#include "programs/options.h"
#include "programs/week/fidget.h"

#include <iostream>

namespace {

constexpr std::string_view Usage = R"(usage: week [--seed 1] [--days 7] [--steps 400] [--players 1] [--player FILE]
            [--language en_US] [--tell 1]
A week of random presses with kills, suspends, midnights, lost replies and cut sockets: so many steps a day, and the rest
away. It ends with a digest of the records, which depends on the arguments alone, and the labels that were hard to read.
The status is 1 if the game broke a promise or logged an error. --tell 1 prints every step and what was never pressed.
)";

constexpr std::chrono::hours Night(22);

struct Options {
    int seed = 1;
    int days = 7;
    int steps = 400;
    int players = 1;
    int tell = 0;
    std::string player;
    std::string language = "en_US";

    bool Read(int argc, char** argv)
    {
        return ReadOptions(
            argc, argv,
            {{"--seed", &seed}, {"--days", &days}, {"--steps", &steps}, {"--players", &players}, {"--tell", &tell}},
            {{"--player", &player}, {"--language", &language}});
    }
};

/// Gives what the server holds of the players at the end.
std::string Live(const Options& options, week::Sights& sights, const bool& hasFailed)
{
    driver::Driver driver(game::Boot);
    driver.Do(fmt::format("seed {}", options.seed));
    driver.platform.facts.language = options.language;

    std::deque<week::Fidget> players;
    for (int number = 1; number <= options.players; ++number) {
        auto& player =
            players.emplace_back(driver, sights, fmt::format("Fidget{}", number), options.seed * 100 + number);
        player.tellsSteps = options.tell;
        driver.TakeUp(player.name);
        if (options.player.empty())
            driver.services.ImportPlayer(R"({"startGame": "Y"})", "a newcomer who is past the prologue");
        else
            driver.Do("player " + options.player);
        driver.Do("go BattleScene");
    }
    for (int day = 0; day < options.days && !hasFailed; ++day) {
        for (week::Fidget& player : players)
            player.Start(&player == &players.front() && day > 0 ? Night : std::chrono::hours(0));
        for (int step = 0; step < options.steps && !hasFailed; ++step)
            for (week::Fidget& player : players)
                player.Act();
        for (week::Fidget& player : players)
            player.Leave();
    }
    return driver.services.ExportPlayer();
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
    bool hasFailed = false;
    const auto complain = [&](const std::string& line) {
        std::cout << "seed " << options.seed << ": " << line << std::endl;
        hasFailed = true;
    };
    const engine::ErrorTrap trap(complain);

    week::Sights sights;
    try {
        const std::string records = Live(options, sights, hasFailed);
        std::cout << "seed " << options.seed << ": records " << engine::Sha256Hex(records).substr(0, 16) << '\n';
    } catch (const std::runtime_error& error) {
        complain(error.what());
    }
    for (const auto& [path, complaint] : sights.flawsByPath)
        std::cout << path << " is " << complaint << '\n';
    for (const auto& [path, presses] : sights.pressesByPath)
        if (options.tell && presses == 0)
            std::cout << path << " was never pressed\n";
    return hasFailed;
}
