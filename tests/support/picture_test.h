#pragma once

#include "engine/draw/drawable.h"
#include "engine/draw/screen.h"
#include "tests/support/test_world.h"

#include <fstream>

namespace engine {

inline void PrintTo(const Color& color, std::ostream* out)
{
    *out << color.ToString();
}

} // namespace engine

/// Blending rounds, so a channel may be off by a little.
MATCHER_P(Looks, wanted, "looks like " + wanted.ToString())
{
    return std::max({std::abs(arg.r - wanted.r), std::abs(arg.g - wanted.g), std::abs(arg.b - wanted.b)}) <= 3;
}

inline std::string PngOf(const engine::Bitmap& bitmap)
{
    const engine::TemporaryFolder folder;
    bitmap.SavePng(folder.path / "picture.png");
    return {std::istreambuf_iterator<char>(std::ifstream(folder.path / "picture.png").rdbuf()), {}};
}

/// A World in a small window, with the atlas "Test". Its sprites are 40 art pixels square: "red", "green", "blue",
/// and "quarters", which is red, green, blue and white in reading order and has a border of 10.
struct PictureTest : WorldTest {
    static constexpr engine::Color Red = engine::Color::Rgb(0xff0000);
    static constexpr engine::Color Green = engine::Color::Rgb(0x00ff00);
    static constexpr engine::Color Blue = engine::Color::Rgb(0x0000ff);

    PictureTest()
    {
        screen.windowWidth = 192;
        screen.windowHeight = 108;
        assets.AddFile("Test.atlas.json", R"({"sprites": {
            "quarters": {"corner": [0, 0], "size": [40, 40], "pivot": [20, 20], "border": [10, 10, 10, 10]},
            "red": {"corner": [40, 0], "size": [40, 40], "pivot": [20, 20]},
            "green": {"corner": [80, 0], "size": [40, 40], "pivot": [20, 20]},
            "blue": {"corner": [120, 0], "size": [40, 40], "pivot": [20, 20]}}})");
        assets.AddFile("Test-0@1x.png", PngOf(Page(1)));
        assets.AddFile("Test-0@2x.png", PngOf(Page(2)));
    }

    static engine::Bitmap Page(int zoom)
    {
        const std::array colors{Red, Green, Blue, engine::White};
        const int side = 40 * zoom;
        engine::Bitmap page(4 * side, side);
        for (int y = 0; y < page.height; ++y)
            for (int x = 0; x < page.width; ++x)
                page.Row(y)[x] = ToPixel(colors[x < side ? 2 * x / side + 2 * (2 * y / side) : x / side - 1]);
        return page;
    }

    engine::Color ColorOnCanvas(engine::Vec2 point)
    {
        const engine::Vec2 pixel = screen.CanvasToWindow() * point;
        return screen.TakePicture().At(int(pixel.x), int(pixel.y));
    }

    engine::Screen& screen = world.Get<engine::Screen>();
    engine::Assets& assets = world.Get<engine::Assets>();
};
