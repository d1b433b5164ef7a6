#include "gallery/gallery.h"
#include "engine/app/desktop.h"

int main()
{
    return engine::RunInWindow("Gateward gallery", engine::DesktopPlatform("gateward-gallery"), gallery::Boot);
}
