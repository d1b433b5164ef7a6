#pragma once

#include "backend/direct_network.h"
#include "tests/support/test_world.h"

/// The local services with a database of their own, reached without sockets and living by the Worlds' time.
struct TestServices {
    explicit TestServices(backend::ServiceOptions options = {}) : services(Completed(std::move(options)))
    {
        services.Seed(1);
        services.Watch([this](const backend::Request& request) { requests.push_back(request); });
    }

    /// The World's calendar goes on from where the services' stands. It must end before they do.
    void Connect(engine::World& world)
    {
        world.platform.network = backend::MakeDirectNetwork(services);
        world.platform.serviceAddress = backend::DirectAddress;
        world.platform.utcAtStart += clock() - world.UtcNow();
    }

    /// How many requests have come whose path contains `part`.
    int CountRequests(std::string_view part) const
    {
        return std::ranges::count_if(requests, [&](auto& request) { return request.Path().find(part) != part.npos; });
    }

    engine::TemporaryFolder serverFolder;
    std::function<engine::UtcTime()> clock = backend::ClockOfWorlds();
    std::vector<backend::Request> requests;
    backend::Services services;

private:
    backend::ServiceOptions Completed(backend::ServiceOptions options) const
    {
        options.dataFolder = serverFolder.path;
        options.clock = clock;
        return options;
    }
};

/// A World that is connected to services of its own.
struct OnlineTest : testing::Test, TestServices, TestWorld {
    OnlineTest() { Connect(world); }
};
