#include "gallery/gallery.h"
#include "engine/app/desktop.h"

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
    return engine::RunInWindow("Gateward gallery", engine::DesktopPlatform("gateward-gallery"), gallery::Boot);
}
