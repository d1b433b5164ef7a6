#pragma once

#include "engine/net/address.h"
#include "game/core/game_manager.h"
#include "game/data/data_manager.h"
#include "game/server/network_manager.h"
#include "game/server/pending_saves.h"
#include "game/server/transport.h"
#include "game/ui/ui_manager.h"
#include "tests/support/await.h"
#include "tests/support/real_tables.h"
#include "tests/support/test_services.h"
#include "tests/support/wire_client.h"

#include <ranges>

/// The game on one device, with its tables and its way to the server but without title or scenes.
class Device {
public:
    using Connect = std::function<void(engine::World&)>;

    explicit Device(Connect connect, std::string userId = "guest-1") : userId(userId), connect(connect) { Restart(); }
    explicit Device(TestServices& server, std::string userId = "guest-1")
        : Device([&server](engine::World& world) { server.Connect(world); }, userId)
    {}

    /// As after a crash: only the data folder stays.
    void Restart();

    /// Signs in and loads the player for the stage, up to where a new one's first records are on the server.
    bool Enter();

    /// What the server has of this player: what is there after a crash and a new start.
    game::DataManager& AfterRestart()
    {
        Restart();
        if (!Enter())
            throw std::runtime_error("could not sign in again");
        return Player();
    }

    template <class T>
    T Ask(engine::Task<T> operation)
    {
        return Await(*world, std::move(operation), pace);
    }

    game::Reply<> Ask(game::Saving saving)
    {
        return Ask([](game::Saving saving) -> engine::Task<game::Reply<>> { co_return co_await saving; }(saving));
    }

    /// No further than to the end of the game.
    void RunSeconds(double seconds)
    {
        for (auto left = engine::ToTicks(seconds); left > 0 && !world->HowItEnded(); left -= engine::FrameTicks)
            world->Step();
    }

    // These make this device's World the current one.
    game::NetworkBehaviour& Api() { return world->MakeCurrent(), game::NetworkManager::API(); }
    game::PendingSaves& Saves() { return world->MakeCurrent(), *game::PendingSaves::Instance(); }
    game::DataManager& Player() { return world->MakeCurrent(), *game::DataManager::Instance(); }

    std::string userId;
    Pace pace = Pace::Instant;

private:
    Connect connect;
    engine::TemporaryFolder folder;

public:
    std::optional<engine::World> world;
};

/// A new player on the stage, on Monday 2026-01-05 at noon.
struct PlayingTest : testing::Test, TestServices, Device {
    PlayingTest() : Device(static_cast<TestServices&>(*this))
    {
        EXPECT_TRUE(Enter());
        requests.clear();
    }

    /// The player as the server has it now.
    game::DBData::UserInfo OnServer()
    {
        WireClient onlooker(services);
        onlooker.token = world->Get<game::Transport>().Token().Reveal();
        const engine::ScopeGuard leaveNoTrace([this] { requests.pop_back(); });
        return onlooker.Load();
    }

    /// The keys of the last form that went to such a path, without the signature.
    std::vector<std::string> LastKeys(std::string_view part) const
    {
        std::vector<std::string> keys;
        for (const backend::Request& request : requests | std::views::reverse)
            if (request.Path().find(part) != part.npos) {
                for (const auto& [key, value] : engine::DecodeForm(request.body))
                    keys.push_back(key);
                break;
            }
        keys.erase(std::ranges::find(keys, "proc"), keys.end());
        return keys;
    }
};
