#pragma once

#include "backend/services.h"
#include "engine/app/log.h"
#include "engine/app/temporary_folder.h"
#include "engine/app/world.h"

namespace driver {

using namespace engine;

/// Says why a command cannot be done.
struct CommandError : std::runtime_error {
    template <class... Args>
    explicit CommandError(fmt::format_string<Args...> format, Args&&... args)
        : std::runtime_error(fmt::format(format, std::forward<Args>(args)...))
    {}
};

/// Plays a program without a window, on its own clock and with local services of its own: all of it is repeatable.
class Driver {
public:
    using Boot = std::function<void(World&)>;

    /// Without a data folder, the player and the services live in a temporary one.
    explicit Driver(Boot boot, std::filesystem::path dataFolder = {});

    /// Does one command (see `Help`) and gives its answer. Throws a `std::runtime_error` if it cannot be done.
    std::string Do(std::string_view line);
    static std::string Help();

    /// The program starts when it is first needed, and again whenever it asks for a restart.
    World& Game();
    /// Also after the program has quit.
    void Restart();
    bool HasQuit() const { return world && world->HowItEnded() == Ending::Quit; }

    /// They end early if the program quits.
    void RunFrames(int64_t count);
    void RunSeconds(double gameSeconds);
    [[nodiscard]] bool RunUntil(const std::function<bool()>& holds, double mostSeconds);

private:
    Boot boot;
    TemporaryFolder temporary;
    std::function<UtcTime()> clock;

public:
    /// What the next start is told.
    Platform platform;
    backend::Services services;

private:
    std::unique_ptr<World> world;
};

} // namespace driver
