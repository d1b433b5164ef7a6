#pragma once

#include "backend/services.h"
#include "driver/unsteady_network.h"
#include "engine/app/input.h"
#include "engine/app/temporary_folder.h"
#include "engine/app/world.h"
#include "engine/base/log.h"
#include "engine/widget/flaws.h"
#include "engine/widget/inspect.h"

#include <deque>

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
/// It can play several copies at once, each a player of its own: all are stepped together, and one is at hand.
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
    void Restart(std::chrono::seconds later = {});
    /// Ends the program as a crash would; it stays away until `Restart`.
    void Kill();
    bool HasQuit() const { return atHand->HasQuit(); }

    /// All else now means this player, who is made if the name is new. If nobody has started yet, the first takes it.
    void TakeUp(const std::string& name);
    /// Empty for the first, unless it was taken up by name.
    const std::string& ClientName() const { return atHand->name; }
    UnsteadyNetwork& Line() { return *atHand->line; }

    /// Each event takes a frame.
    void Send(InputEvent event);
    void Press(Vec2 point, double seconds);
    void Drag(Vec2 from, Vec2 to);
    std::vector<Flaw> Flaws();

    /// They end early if the program quits.
    void RunFrames(int64_t count);
    void RunSeconds(double gameSeconds);
    [[nodiscard]] bool RunUntil(const std::function<bool()>& holds, double mostSeconds);

private:
    struct Client {
        bool HasQuit() const { return isKilled || (world && world->HowItEnded() == Ending::Quit); }

        std::string name;
        std::shared_ptr<UnsteadyNetwork> line = std::make_shared<UnsteadyNetwork>();
        std::unique_ptr<World> world;
        bool isKilled = false;
    };

    void Start(Client& client, std::chrono::seconds later = {});
    void StepAll();

    Boot boot;
    TemporaryFolder temporary;
    std::function<UtcTime()> clock;

public:
    /// What the next start is told.
    Platform platform;
    backend::Services services;

private:
    std::deque<Client> clients{1};
    Client* atHand = &clients.front();
};

} // namespace driver
