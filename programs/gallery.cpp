#include "gallery/gallery.h"
#include "backend/front.h"
#include "backend/services.h"
#include "engine/desktop/desktop.h"
#include "engine/net/network.h"

#include <iostream>

int main(int argc, char** argv)
{
    if (argc > 1) {
        const bool asksForHelp = argv[1] == std::string_view("--help");
        if (!asksForHelp)
            std::cerr << "There is no option \"" << argv[1] << "\".\n\n";
        (asksForHelp ? std::cout : std::cerr)
            << "usage: gallery    every widget, figure, effect and sound in a window\n";
        return asksForHelp ? EXIT_SUCCESS : EXIT_FAILURE;
    }

    // The console of the account platform signs in at the local services.
    engine::Platform platform = engine::DesktopPlatform("gateward-gallery");
    backend::Services services({.dataFolder = platform.dataFolder / "services"});
    const backend::Front front(services);
    platform.serviceAddress = front.Address();
    platform.network = engine::MakeRealNetwork();
    return engine::RunInWindow("Gateward gallery", std::move(platform), gallery::Boot);
}
