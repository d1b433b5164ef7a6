#pragma once

#include "driver/driver.h"
#include "engine/draw/raster.h"
#include "engine/draw/screen.h"
#include "game/startup/boot.h"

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

    engine::Bitmap pixels{1920, 1080};
};
