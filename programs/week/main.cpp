/*
 * Plays a whole run from the command line and turns its outcome into a digest and an exit status.
 * Live brings each player into the game, repeats days of starting, acting and leaving, and then
 * exports the players' records from the server. One driver and one Sights serve all players, while
 * each has his own ledger. A broken promise leaves Live as an exception; a logged error only sets
 * hasFailed, which the loops read before the next day or step.
 */
#include "engine/asset/digest.h"
#include "engine/record/json.h"
#include "engine/store/files.h"
#include "game/server/endpoints.h"
#include "game/startup/boot.h"
#include "programs/options.h"
#include "programs/week/fidget.h"

#include <iostream>
#include <nlohmann/json.hpp>
#include <sstream>

namespace {

constexpr std::string_view Usage =
    R"(usage: week [--seed 1] [--days 7] [--steps 400] [--players FILE,new,...] [--rich 1]
            [--language en_US] [--tell 1]
A week of random presses, dungeons, walks and raids, with kills, suspends, midnights, lost replies and cut sockets: so many
steps a day, and the rest away. All the players live side by side; "new" starts at the prologue, and --rich 1 gives the
others a full purse and opens everything. It ends with a digest of the records, which depends on the arguments alone, the
labels that were hard to read and the places that were missed. The status is 1 if the game broke a promise or logged an
error. --tell 1 prints every step and what was never pressed.
)";

constexpr std::chrono::hours Night(22);
/// So that short runs of different seeds go to different places.
constexpr int ErrandsBetweenSeeds = 21;
/// Early in the day, before a mishap has moved the clock to midnight, when there are no raids.
constexpr int StepOfRaid = 20;
constexpr std::string_view Newcomer = "new";
// A request to one of these paths tells the ledgers that diamonds may come without a claim.
constexpr std::string_view Trades[] = {game::Endpoint::Pay, game::Endpoint::Roulette};

constexpr std::string_view Riches = R"({"user": {"maxstage": 450, "pet_open": "Y"}, "money": {
    "gold": 1e30, "diamond": 5e6, "majang": 90000000, "roulette": 9000, "buff_coin": 90000, "key": 900, "skill": 90000,
    "moonstone": 9e7, "soulstone": 9e9, "chip_coin": 9000, "event_coin": 90000, "event2_coin": 90000, "raid_coin": 900,
    "mileage": 90000, "link_coin": 9e6, "honor_coin": 90000, "honor2_coin": 90000, "artifact_coin": 90000,
    "artifact2_coin": 90000, "artifact3_coin": 90000, "awaken_coin": 90000, "season_pass": 1, "event_pass": 1}})";

struct Options {
    int seed = 1;
    int days = 7;
    int steps = 400;
    int rich = 0;
    int tell = 0;
    std::string players{Newcomer};
    std::string language = "en_US";

    bool Read(int argc, char** argv)
    {
        return ReadOptions(
            argc, argv,
            {{"--seed", &seed}, {"--days", &days}, {"--steps", &steps}, {"--rich", &rich}, {"--tell", &tell}},
            {{"--players", &players}, {"--language", &language}});
    }
};

/// The next to sign in becomes this player.
void Import(driver::Driver& driver, const std::string& file, bool isRich)
{
    const std::optional<std::string> text = engine::ReadFile(file);
    if (!text)
        throw std::runtime_error(file + " cannot be read");
    engine::Json player = engine::ParseJson(*text, file);
    // The patch replaces the fields that it names and keeps the rest: a file with 5 gold and a
    // nickname ends up with 1e30 gold and the same nickname.
    if (isRich)
        player.merge_patch(engine::ParseJson(Riches, "the riches"));
    driver.services.ImportPlayer(player.dump(), file);
}

void Raid(std::deque<week::Fidget>& players)
{
    // All have to join before the first player, who is the host, starts the raid.
    for (week::Fidget& player : players)
        player.JoinRaid(&player == &players.front(), players.size() == 1);
    players.front().StartRaid();
}

/// Gives what the server holds of the players at the end.
std::string Live(const Options& options, week::Sights& sights, const bool& hasFailed)
{
    // The players hold references to the driver, so it is declared before them and outlives them.
    driver::Driver driver(game::Boot);
    driver.Do(fmt::format("seed {}", options.seed));
    driver.platform.facts.language = options.language;

    std::deque<week::Fidget> players;
    std::istringstream files(options.players);
    for (std::string file; std::getline(files, file, ',');) {
        // The number also gives each player random numbers of his own: seed 1 makes 101, 102 and
        // so on, seed 2 makes 201.
        const int number = static_cast<int>(players.size()) + 1;
        auto& player =
            players.emplace_back(driver, sights, fmt::format("Fidget{}", number), options.seed * 100 + number);
        player.tellsSteps = options.tell;
        driver.TakeUp(player.name);
        // An import counts for the next to sign in, so it has to come before the command that
        // takes this player into the battle.
        if (file != Newcomer)
            Import(driver, file, options.rich);
        driver.Do(file == Newcomer ? "go StoryScene" : "go BattleScene");
    }
    // The request is not matched to a player here, so every ledger notes the trade. That can only
    // loosen a check, not cause a false complaint.
    driver.services.Watch([&](const backend::Request& request) {
        if (std::ranges::count(Trades, request.Path()) > 0)
            for (week::Fidget& player : players)
                player.ledger.NoteTrade();
    });
    // Declared after the players, so the watcher that refers to them is taken off before they are
    // destroyed, also when an exception passes through.
    const engine::ScopeGuard stopWatching([&] { driver.services.Watch({}); });

    for (int day = 0; day < options.days && !hasFailed; ++day) {
        // Only the first player brings the night along, so that it passes once: seven days have
        // six nights of 22 hours, 132 hours in all, however many players there are.
        for (week::Fidget& player : players)
            player.Start(&player == &players.front() && day > 0 ? Night : std::chrono::hours(0));
        for (int step = 0; step < options.steps && !hasFailed; ++step) {
            if (step == StepOfRaid)
                Raid(players);
            for (week::Fidget& player : players)
                player.Act(static_cast<int>(players.size()));
        }
        // This also runs after a day that hasFailed cut short. The export below asks for the
        // nickname as it was on leaving.
        for (week::Fidget& player : players)
            player.Leave();
    }

    std::string records;
    for (const week::Fidget& player : players)
        records += driver.services.ExportPlayer(player.nickname);
    return records;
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
    // Logged errors go to the same function as the exception caught below, so either makes the
    // status 1.
    const engine::ErrorTrap trap(complain);

    // Seed 1 begins at errand 21 and seed 2 at 42. The sights live outside the try, so they can be
    // printed after an exception too.
    week::Sights sights{.errands = options.seed * ErrandsBetweenSeeds};
    try {
        const std::string records = Live(options, sights, hasFailed);
        // A logged error does not hold the digest back, but an exception skips it.
        std::cout << "seed " << options.seed << ": records " << engine::Sha256Hex(records).substr(0, 16) << '\n';
    } catch (const std::runtime_error& error) {
        complain(error.what());
    }
    sights.Print(options.tell);
    return hasFailed;
}
