/*
 * Starts the game or its services, as the command line asks. Run takes off a leading --act-as and
 * then chooses between Play with services in its own process, Play with a server elsewhere, and
 * Serve, which opens no window. Play and Serve take their service options from the same function,
 * so local services keep their data in one place either way. An error in Play goes to GiveUp, and
 * one outside it is logged by main.
 */
#include "backend/front.h"
#include "engine/desktop/desktop.h"
#include "engine/net/address.h"
#include "engine/net/network.h"
#include "engine/store/crash_note.h"
#include "engine/store/folder_lock.h"
#include "game/core/parse_number.h"
#include "game/startup/boot.h"

#include <csignal>
#include <iostream>

namespace {

using namespace engine;

constexpr const char* Title = "Gateward";
constexpr uint16_t UsualPort = 7070;

constexpr std::string_view Usage = R"(usage: play                             the game, with local services of its own
       play --server ADDRESS            the game, with those at http://HOST:PORT
       play --serve [PORT [INTERFACE]]  the services alone; on 7070 and 127.0.0.1 unless told otherwise
Before any of these, --act-as android or --act-as ios makes the game believe that it runs on such a phone.
)";

backend::ServiceOptions ServicesOf(const Platform& platform)
{
    return {.dataFolder = platform.dataFolder / "services", .utcOffsetMinutes = platform.facts.utcOffsetMinutes};
}

int Play(Platform platform)
try {
    // Two copies would write over each other's settings, and with them the guest's account.
    const FolderLock lock(platform.dataFolder);
    // Asked before anything else touches the folder: crash notes and services come only once the
    // lock is ours.
    if (lock.IsHeldByAnother())
        return GiveUp(Title, fmt::format("Gateward is already running with the data in {}.\n"
                                         "For a second player, set XDG_DATA_HOME to another folder.",
                                         platform.dataFolder.string()));
    ReportLastCrash(platform.dataFolder);
    NoteCrashesIn(platform.dataFolder);

    // These live outside the branch because the window needs them until it closes. The front is
    // declared last and so goes first, while the services it was built on still stand. With a
    // server elsewhere both stay empty.
    std::optional<backend::Services> services;
    std::optional<backend::Front> front;
    if (const std::string& server = platform.facts.server; server.empty()) {
        const backend::ServiceOptions options = ServicesOf(platform);
        platform.serviceAddress = front.emplace(services.emplace(options)).Address();
        platform.serviceFolder = options.dataFolder;
        // Holds a reference to the local optional, which is valid since RunInWindow returns before
        // this function's variables are destroyed.
        platform.openStorage = [&services](bool setsAside) { return services->OpenStorage(setsAside); };
    } else {
        // Drops the slashes at the end, so that "host:7070//" becomes "host:7070".
        platform.serviceAddress = server.substr(0, server.find_last_not_of('/') + 1);
    }
    platform.network = MakeRealNetwork();
    return RunInWindow(Title, std::move(platform), game::Boot);
} catch (const std::exception& error) {
    // When this handler runs, the front, the services and the folder lock have already been
    // destroyed.
    return GiveUp(Title, error.what());
}

int Serve(const Platform& platform, uint16_t port, const std::string& interface)
{
    // Blocked before any thread starts, so that they all leave these signals to us.
    sigset_t stops;
    sigemptyset(&stops);
    sigaddset(&stops, SIGINT);
    sigaddset(&stops, SIGTERM);
    pthread_sigmask(SIG_BLOCK, &stops, nullptr);

    const backend::ServiceOptions options = ServicesOf(platform);
    backend::Services services(options);
    // Opening the database brings it up to date, so not while an older version still serves it on this port.
    const backend::Front front(services, port, interface, [&] {
        if (services.ExamineStorage())
            throw std::runtime_error(fmt::format("The services need a sound database and room to write in {}.",
                                                 options.dataFolder.string()));
    });
    std::cout << "Serving at " << front.Address() << std::endl;
    int signal = 0;
    // Sleeps until one of the two signals arrives. sigwait then returns 0, which is also the exit
    // code for success, and the front and the services are taken down in order.
    return sigwait(&stops, &signal);
}

int Refuse(std::string_view mistake)
{
    std::cerr << mistake << "\n\n" << Usage;
    return EXIT_FAILURE;
}

int Run(std::vector<std::string> arguments)
{
    // Looked for at every place, so it wins even over arguments that would be refused.
    if (std::ranges::count(arguments, "--help") > 0) {
        std::cout << Usage;
        return EXIT_SUCCESS;
    }
    Platform platform = DesktopPlatform("gateward");
    if (!arguments.empty() && arguments[0] == "--act-as") {
        const std::optional<System> system = arguments.size() > 1 ? FromName<System>(arguments[1]) : std::nullopt;
        if (!system)
            return Refuse("--act-as needs android or ios.");
        platform.facts.system = *system;
        // What is left reads as if the option had never been there: "--act-as ios --serve 8080"
        // goes on as "--serve 8080".
        arguments.erase(arguments.begin(), arguments.begin() + 2);
    }
    if (arguments.empty())
        return Play(std::move(platform));
    if (arguments[0] == "--server") {
        if (arguments.size() != 2 || !Address::Parse(arguments[1]))
            return Refuse("--server needs one address, such as http://127.0.0.1:7070, and nothing after it.");
        platform.facts.server = arguments[1];
        return Play(std::move(platform));
    }
    if (arguments[0] != "--serve")
        return Refuse(fmt::format("There is no option \"{}\".", arguments[0]));
    if (arguments.size() > 3)
        return Refuse("--serve takes a port and an interface, and nothing after them.");
    // Empty only if a port was given and could not be read as 16 bits, as with 70000. The message
    // below can therefore rely on arguments[1].
    const auto port = arguments.size() > 1 ? game::ParseNumber<uint16_t>(arguments[1]) : UsualPort;
    if (!port)
        return Refuse(fmt::format("\"{}\" is no port: that is a number up to 65535.", arguments[1]));
    return Serve(platform, *port, arguments.size() > 2 ? arguments[2] : "127.0.0.1");
}

} // namespace

int main(int argc, char** argv)
try {
    return Run({argv + 1, argv + argc});
} catch (const std::exception& error) {
    LogError("{}", error.what());
    return EXIT_FAILURE;
}
