/*
 * Turns the command line into the settings of one driver, lets it carry out the commands of a
 * script or of the standard input, and makes an exit status of the outcome. The options are read
 * first, because the driver takes its boot function and data folder when it is made. Errors logged
 * meanwhile are printed and remembered by a trap, and weighed at the end.
 */
#include "driver/script.h"
#include "gallery/gallery.h"
#include "game/startup/boot.h"

#include <atomic>
#include <fstream>
#include <iostream>

namespace {

constexpr int CommandFailed = 2;
constexpr int ErrorsWereLogged = 3;

constexpr std::string_view Usage = R"(usage: drive [--gallery] [--data FOLDER] [--act-as android|ios] [SCRIPT]
Plays the game, or the gallery, without a window. Commands come from the script or the standard input, one a line;
--help lists them.
With a folder, the player and the services are kept there. The status is 2 after a command that could not be done,
and 3 if the game has logged an error.
)";

} // namespace

int main(int argc, char** argv)
{
    driver::Driver::Boot boot = game::Boot;
    std::filesystem::path dataFolder;
    engine::System system = engine::System::Desktop;
    std::ifstream script;
    for (int i = 1; i < argc; ++i) {
        const std::string_view argument = argv[i];
        if (argument == "--gallery") {
            boot = gallery::Boot;
        } else if (argument == "--data" && i + 1 < argc) {
            dataFolder = argv[++i];
        } else if (argument == "--act-as" && i + 1 < argc && engine::FromName<engine::System>(argv[i + 1])) {
            // The condition has parsed this name already, so there is a value. After an unknown
            // name, --act-as itself would be tried as a script.
            system = *engine::FromName<engine::System>(argv[++i]);
        } else if (argument == "--help") {
            std::cout << Usage << '\n' << driver::Driver::Help() << '\n';
            return 0;
        } else if (script.open(argv[i]), script.peek(); !script) { // A folder can be opened, but not read.
            std::cerr << '"' << argument << "\" is neither an option nor a script that can be read.\n\n" << Usage;
            return CommandFailed;
        }
    }

    engine::SetLowestLogLevel(engine::LogLevel::Warning);
    std::atomic<bool> errorsWereLogged = false;
    const engine::ErrorTrap trap([&](const std::string& line) {
        std::cerr << "error: " << line << '\n';
        errorsWereLogged = true;
    });

    // The driver lives only within this lambda, so errors logged while it is torn down still count
    // for the status.
    const bool wasDone = [&] {
        driver::Driver driver(boot, dataFolder);
        driver.platform.facts.system = system;
        return driver::RunScript(driver, script.is_open() ? script : std::cin, std::cout);
    }();
    // A failed command outranks logged errors: with both, the status is 2.
    return !wasDone ? CommandFailed : errorsWereLogged ? ErrorsWereLogged : 0;
}
