#pragma once

#include "engine/app/temporary_folder.h"
#include "engine/app/world.h"
#include "engine/asset/assets.h"
#include "engine/scene/template.h"

#include <gmock/gmock.h>

/// A headless World with a data folder of its own and all of the game's content.
struct TestWorld {
    TestWorld() { world.Get<engine::Assets>().MountAllShipped(); }

    void RunFrames(int count)
    {
        for (int frame = 0; frame < count; ++frame)
            world.Step();
    }

    void RunSeconds(double seconds) { RunFrames(static_cast<int>(engine::ToTicks(seconds) / engine::FrameTicks)); }

    /// False if it did not come true in time.
    [[nodiscard]] bool RunUntil(const std::function<bool()>& holds, double mostSeconds = 60)
    {
        const engine::Ticks limit = world.clock.real + engine::ToTicks(mostSeconds);
        while (!holds() && world.clock.real < limit)
            world.Step();
        return holds();
    }

    /// A copy of a template that is written out in the test.
    engine::Object& Make(std::string_view json, engine::Object* parent = nullptr)
    {
        world.MakeCurrent();
        return engine::Template("Test", json).Instantiate(parent);
    }

    engine::TemporaryFolder folder;
    engine::World world{{.dataFolder = folder.path, .shippedPacks = engine::PacksBesideProgram()}};
};

struct WorldTest : testing::Test, TestWorld {};
