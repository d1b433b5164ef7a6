#include "backend/front.h"
#include "engine/app/desktop.h"
#include "engine/net/network.h"
#include "engine/store/folder_lock.h"
#include "game/core/parse_number.h"
#include "game/startup/boot.h"

#include <csignal>
#include <iostream>

namespace {

using namespace engine;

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
{
    // Two copies would write over each other's settings, and with them the guest's account.
    const FolderLock lock(platform.dataFolder);
    if (lock.IsHeldByAnother()) {
        LogError("Gateward is already running with the data in {}. For a second player, set XDG_DATA_HOME to another "
                 "folder.",
                 platform.dataFolder.string());
        return EXIT_FAILURE;
    }

    std::optional<backend::Services> services;
    std::optional<backend::Front> front;
    platform.serviceAddress = platform.facts.server.empty()
                                  ? front.emplace(services.emplace(ServicesOf(platform))).Address()
                                  : platform.facts.server;
    platform.network = MakeRealNetwork();
    return RunInWindow("Gateward", std::move(platform), game::Boot);
}

int Serve(const Platform& platform, uint16_t port, const std::string& interface)
{
    // Blocked before any thread starts, so that they all leave these signals to us.
    sigset_t stops;
    sigemptyset(&stops);
    sigaddset(&stops, SIGINT);
    sigaddset(&stops, SIGTERM);
    pthread_sigmask(SIG_BLOCK, &stops, nullptr);

    backend::Services services(ServicesOf(platform));
    const backend::Front front(services, port, interface);
    std::cout << "Serving at " << front.Address() << std::endl;
    int signal = 0;
    return sigwait(&stops, &signal);
}

int Run(std::vector<std::string> arguments)
{
    Platform platform = DesktopPlatform("gateward");
    if (arguments.size() >= 2 && arguments[0] == "--act-as" && FromName<System>(arguments[1])) {
        platform.facts.system = *FromName<System>(arguments[1]);
        arguments.erase(arguments.begin(), arguments.begin() + 2);
    }
    if (arguments.empty())
        return Play(std::move(platform));
    if (arguments[0] == "--server" && arguments.size() == 2) {
        platform.facts.server = arguments[1];
        return Play(std::move(platform));
    }
    if (arguments[0] == "--serve" && arguments.size() <= 3) {
        if (const auto port = arguments.size() > 1 ? game::ParseNumber<uint16_t>(arguments[1]) : UsualPort)
            return Serve(platform, *port, arguments.size() > 2 ? arguments[2] : "127.0.0.1");
    }
    std::cerr << Usage;
    return arguments[0] == "--help" ? EXIT_SUCCESS : EXIT_FAILURE;
}

} // namespace

int main(int argc, char** argv)
try {
    return Run({argv + 1, argv + argc});
} catch (const std::exception& error) {
    LogError("{}", error.what());
    return EXIT_FAILURE;
}
