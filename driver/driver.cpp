#include "driver/driver.h"

#include "backend/direct_network.h"

namespace driver {

Driver::Driver(Boot boot, std::filesystem::path dataFolder)
    : boot(std::move(boot)),
      clock(backend::ClockOfWorlds()),
      platform{.dataFolder = dataFolder.empty() ? temporary.path : dataFolder, .shippedPacks = PacksBesideProgram()},
      services({.dataFolder = platform.dataFolder / "services", .clock = clock})
{
    platform.network = backend::MakeDirectNetwork(services);
    platform.serviceAddress = backend::DirectAddress;
    services.Seed(platform.seed);
}

World& Driver::Game()
{
    if (!world || world->HowItEnded() == Ending::Restart)
        Restart();
    if (HasQuit())
        throw CommandError("the game has quit");
    world->MakeCurrent();
    return *world;
}

void Driver::Restart()
{
    platform.utcAtStart = clock();
    world.reset();
    world = std::make_unique<World>(platform);
    boot(*world);
    world->Step();
}

void Driver::RunFrames(int64_t count)
{
    Game();
    for (int64_t frame = 0; frame < count && !HasQuit(); ++frame)
        Game().Step();
}

void Driver::RunSeconds(double gameSeconds)
{
    for (Ticks left = ToTicks(gameSeconds); left > 0 && !HasQuit(); left -= world->clock.lastFrame)
        Game().Step();
}

bool Driver::RunUntil(const std::function<bool()>& holds, double mostSeconds)
{
    Game();
    for (Ticks left = ToTicks(mostSeconds); !holds(); left -= FrameTicks) {
        if (left <= 0 || HasQuit())
            return false;
        RunFrames(1);
    }
    return true;
}

} // namespace driver
