/*
 * Opens a window on gallery::Boot, with services running in the same process. The arguments are
 * checked before anything starts; then the platform is given the address of the local front and a
 * real network, and is moved into the window.
 */
#include "gallery/gallery.h"
#include "backend/front.h"
#include "backend/services.h"
#include "engine/desktop/desktop.h"
#include "engine/net/network.h"

#include <iostream>

constexpr const char* Usage = R"(usage: gallery [--act-as android|ios]
Shows every widget, figure, effect and sound in a window. Only a phone hears push messages.
)";

int main(int argc, char** argv)
{
    const std::vector<std::string> arguments(argv + 1, argv + argc);
    // Stays empty unless there are exactly two arguments and the second names a system, so a lone
    // --act-as ends in the usage below.
    const auto system = arguments.size() == 2 && arguments[0] == "--act-as"
                            ? engine::FromName<engine::System>(arguments[1])
                            : std::nullopt;
    if (!arguments.empty() && !system) {
        const bool asksForHelp = arguments[0] == "--help";
        (asksForHelp ? std::cout : std::cerr) << Usage;
        return asksForHelp ? EXIT_SUCCESS : EXIT_FAILURE;
    }

    // The console of the account platform signs in at the local services.
    engine::Platform platform = engine::DesktopPlatform("gateward-gallery");
    platform.facts.system = system.value_or(platform.facts.system);
    // Declared before the front that is built on them, so they are also destroyed after it.
    backend::Services services({.dataFolder = platform.dataFolder / "services"});
    const backend::Front front(services);
    platform.serviceAddress = front.Address();
    platform.network = engine::MakeRealNetwork();
    return engine::RunInWindow("Gateward gallery", std::move(platform), gallery::Boot);
}
