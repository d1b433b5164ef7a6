#pragma once

#include "driver/driver.h"
#include "engine/draw/raster.h"
#include "engine/draw/screen.h"
#include "engine/widget/list_view.h"
#include "game/startup/boot.h"

#include <benchmark/benchmark.h>

/// The veteran on his stage. Run from the project's root, where his file is found.
struct Session : driver::Driver {
    Session() : Driver(game::Boot)
    {
        for (const char* command : {"player tests/players/veteran.json", "go BattleScene", "run 3"})
            Do(command);
        Picture();
    }

    /// A frame, drawn whole in software.
    void Picture()
    {
        RunFrames(1);
        const engine::Frame frame = Game().Get<engine::Screen>().Compose();
        Rasterize(frame, frame.rect, {pixels.pixels.data(), pixels.width});
    }

    /// Measures the pictures of a screen's list as it moves over the running fight.
    void Scroll(benchmark::State& state, const engine::Object& screen)
    {
        engine::ListView& list = *screen.Find<engine::ListView>(engine::Search::ActiveOnly);
        for (auto _ : state) {
            list.ScrollTo({0, std::fmod(list.Offset().y + ScrollSpeed, list.MostOffset().y)});
            Picture();
        }
    }

    static constexpr float ScrollSpeed = 30; ///< A frame.

    engine::Bitmap pixels{1920, 1080};
};
