/*
 * Measures how long the engine takes to draw 1920 x 1080 pictures in software: moving sprites, a
 * fight with a HUD, a still scene and a single number. The scene cases fill a Stage with objects
 * and call StepAndDraw once an iteration, so a frame is stepped, composed and then painted where
 * it changed. The number case stops at the painter. One case moves the same sprites with SDL's own
 * software renderer, as a yardstick.
 */
#include "engine/app/random.h"
#include "engine/app/temporary_folder.h"
#include "engine/asset/assets.h"
#include "engine/draw/camera.h"
#include "engine/draw/raster.h"
#include "engine/draw/sdl.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/store/files.h"

#include <SDL_image.h>
#include <benchmark/benchmark.h>

using namespace engine;

namespace {

constexpr int Width = 1920;
constexpr int Height = 1080;
constexpr int Side = 64;
constexpr int Sprites = 2000;
constexpr int Monsters = 24;
constexpr int Parts = 8;
constexpr int Poses = 30;

/// A disc on a clear ground, and beside it a tile.
Bitmap Page(int zoom)
{
    const int side = Side * zoom;
    const Bitmap disc = RenderPanel({Color::Rgb(0x7ad36b), {}, side / 2.0f, 4.0f * zoom}, side, side, 1);
    const Bitmap tile = RenderPanel({Color::Rgb(0x2a3354), {}, 0, 1.0f * zoom, Color::Rgb(0x4a5788)}, side, side, 1);
    // The crop is twice as wide as the disc, which makes room on the right for the tile. At zoom 2
    // a side is 128, and the page 256 by 128 pixels.
    Bitmap page = disc.Cropped({0, 0, 2 * side, side});
    for (int y = 0; y < side; ++y)
        std::copy_n(tile.Row(y), side, page.Row(y) + side);
    return page;
}

// Scatters the sprites and moves them 3 pixels in x and 2 in y a frame, starting over at the edge.
// Sprite 1 is at (7919 % 1856, 4231 % 1016) = (495, 167) in frame 0 and at (498, 169) in frame 1.
// The moduli leave room for a whole sprite.
Vec2 PlaceOf(int sprite, int64_t frame)
{
    return {float((sprite * 7919 + frame * 3) % (Width - Side)), float((sprite * 4231 + frame * 2) % (Height - Side))};
}

/// A World with a camera and the atlas "Bench", drawn in software.
struct Stage {
    Stage()
    {
        Assets& assets = world.Get<Assets>();
        assets.AddFile("Bench.atlas.json", R"({"sprites": {"disc": {"size": [64, 64], "pivot": [32, 32]},
                                                           "tile": {"corner": [64, 0], "size": [64, 64]}}})");
        const std::filesystem::path file = folder.path / "page.png";
        for (const int zoom : {1, 2}) {
            // Both zooms go through the same file, so a page must be read back before the next one
            // is saved over it.
            IMG_SavePNG(sdl::SurfaceOf(Page(zoom), SDL_PIXELFORMAT_ARGB8888).get(), file.c_str());
            assets.AddFile(fmt::format("Bench-0@{}x.png", zoom), *ReadFile(file));
        }
    }

    SpriteRenderer& Add(const std::string& sprite)
    {
        auto& renderer = Object::Create(sprite).Add<SpriteRenderer>();
        renderer.sprite = {"Bench", sprite};
        return renderer;
    }

    // Paints only what differs between the new frame and `shown`. This works as long as `shown`
    // describes what `picture` holds, so nothing else may paint there, and the new frame replaces
    // `shown` only after it has been rasterized.
    void StepAndDraw()
    {
        world.Step();
        Frame frame = world.Get<Screen>().Compose();
        Rasterize(frame, frame.ChangeSince(shown), {picture.pixels.data(), Width});
        shown = std::move(frame);
    }

    // The order of these members counts: the world takes the folder's path, and the camera is
    // created when there is a world. They are destroyed in reverse, so the folder outlives the
    // world.
    TemporaryFolder folder;
    World world{{.dataFolder = folder.path, .shippedPacks = PacksBesideProgram()}};
    Object& camera = Object::Create("Camera").Add<Camera>().Owner();
    Bitmap picture{Width, Height};
    Frame shown;
};

void MovingSprites(benchmark::State& state)
{
    Stage stage;
    std::vector<Object*> objects(Sprites);
    std::ranges::generate(objects, [&] { return &stage.Add("disc").Owner(); });
    for (auto _ : state) {
        // Taking off half the range, (928, 508), centres the paths on the origin before pixels
        // become world units.
        for (int i = 0; i < Sprites; ++i)
            objects[i]->position = (PlaceOf(i, Time().frame) - Vec2{Width - Side, Height - Side} / 2) / PixelsPerUnit;
        stage.StepAndDraw();
    }
}
BENCHMARK(MovingSprites)->Unit(benchmark::kMillisecond);

void MovingSpritesByBareSdl(benchmark::State& state)
{
    const Bitmap picture(Width, Height);
    const Bitmap disc = Page(1).Cropped({0, 0, Side, Side});
    const auto surface = sdl::SurfaceOf(picture, SDL_PIXELFORMAT_XRGB8888);
    const sdl::Owned<SDL_Renderer> renderer(SDL_CreateSoftwareRenderer(surface.get()));
    // SDL copies the pixels, so the temporary surface may go at once. The texture is declared
    // after its renderer, and that after its surface, so that each goes before what it depends on.
    const sdl::Owned<SDL_Texture> texture(
        SDL_CreateTextureFromSurface(renderer.get(), sdl::SurfaceOf(disc, SDL_PIXELFORMAT_ARGB8888).get()));
    for (int frame = 0; auto _ : state) {
        SDL_RenderClear(renderer.get());
        for (int i = 0; i < Sprites; ++i) {
            const Vec2 place = PlaceOf(i, frame);
            const SDL_Rect quad{int(place.x), int(place.y), Side, Side};
            SDL_RenderCopy(renderer.get(), texture.get(), nullptr, &quad);
        }
        // SDL may queue the copies until it presents, so this call belongs in the measured time.
        SDL_RenderPresent(renderer.get());
        ++frame;
    }
}
BENCHMARK(MovingSpritesByBareSdl)->Unit(benchmark::kMillisecond);

/// Draws as a skeleton does, and has a bar and a number of damage.
struct Figure : Drawable {
    void Draw(Painter& painter) const override
    {
        const int64_t frame = Time().frame + beat;
        // A pose lasts two frames and the swing repeats after 60. In frame 15 the pose is 7, the
        // angle 84 degrees and the swing about 0.99.
        const float swing = std::sin(Radians(360.0f * (frame / 2 % Poses) / Poses));
        for (int part = 0; part < Parts; ++part)
            painter.Draw(disc,
                         Affine::Of({part % 2 * 50.0f, part * 16.0f}, swing * 4 * part, {1.2f + part * 0.1f, 1.4f}),
                         {.flash = frame % 50 < 6 ? 1.0f : 0.0f});
        painter.DrawPanel({Color::Rgb(0xff7b6b), {}, 6, 2}, {{-20, 170}, {70, 182}}, White, {.amount = 0.6f});
        // The number stays for 30 frames and then grows by 9377, but its text block is built anew
        // in each Draw.
        painter.DrawText({std::to_string(frame / 30 * 9377), {.size = 36, .bold = true, .outline = 4}}, {-20, 240});
    }

    // Looked up when the Figure is constructed, so a Stage must have added the atlas by then.
    SpritePtr disc = FindSprite({"Bench", "disc"});
    int beat = 0;
};

struct Hud : Drawable {
    void Draw(Painter& painter) const override
    {
        const PanelStyle panel{Color::Rgba(0x2a3354e0), Color::Rgba(0x141b33e0), 24, 3,
                               Color::Rgb(0x4a5788),    White.Faded(0.2f)};
        for (int i = 0; i < 12; ++i) {
            const Vec2 middle{-800.0f + i % 6 * 320, i < 6 ? 470.0f : -470.0f};
            painter.DrawPanel(panel, Box::Around(middle, {300, 110}));
            painter.DrawText(label, middle + Vec2{-130, 38});
            // The dial moves in every frame and starts over after 300. With i = 3 it stands at 60
            // / 300 = 0.2 in frame 0.
            painter.DrawPanel({Black.Faded(0.6f), {}, 45}, Box::Around(middle * 0.7f, {90, 90}), White,
                              {Fill::Kind::Clockwise, (Time().frame + i * 20) % 300 / 300.0f});
        }
    }

    TextBlock label{"스테이지 12 · 한강공원\n전투력 <color=#ffc24b>1284a520</color>", {.size = 26, .bold = true}};
};

void FillWithFight(Stage& stage)
{
    SpriteRenderer& floor = stage.Add("tile");
    floor.tiled = Vec2{40, 40};
    floor.order = -1;
    for (int i = 0; i < Monsters; ++i) {
        Object& monster = Object::Create("Monster");
        monster.position = EngineRandom().PointIn({{-4, -2.4}, {4, 1.6}});
        monster.Add<Figure>().beat = i * 7;
    }
    Object::Create("Hud").Add<Canvas>().Owner().Add<Hud>();
}

/// The argument is the camera's size in tenths: at 27 art pixels are screen pixels.
void FightOnScrollingMap(benchmark::State& state)
{
    Stage stage;
    FillWithFight(stage);
    Camera::Main()->orthographicSize = state.range() / 10.0f;
    for (auto _ : state) {
        // Swings between -1 and 1 in about 314 frames, so the floor keeps moving and little of the
        // last picture can stay.
        stage.camera.position.x = std::sin(Time().frame * 0.02f);
        stage.StepAndDraw();
    }
}
BENCHMARK(FightOnScrollingMap)->Arg(17)->Arg(27)->Arg(37)->Unit(benchmark::kMillisecond);

// Only the first iteration paints the floor, because `shown` is still empty. After that the time
// goes into the step, the composition and the comparison of the frames.
void FrameInWhichNothingChanges(benchmark::State& state)
{
    Stage stage;
    stage.Add("tile").tiled = Vec2{40, 40};
    for (auto _ : state)
        stage.StepAndDraw();
}
BENCHMARK(FrameInWhichNothingChanges)->Unit(benchmark::kMillisecond);

/// The argument says whether the number changes.
void SettingAndPaintingANumber(benchmark::State& state)
{
    const Stage stage;
    const TextStyle style{.size = 36, .bold = true, .outline = 4};
    TextBlock text("84215520", style);
    Frame frame{{0, 0, Width, Height}};
    for (int number = 84215520; auto _ : state) {
        if (state.range())
            text = {std::to_string(++number), style};
        // Without this, the stamps of all iterations would pile up in the one frame.
        frame.stamps.clear();
        Painter(frame).DrawText(text, {});
    }
}
BENCHMARK(SettingAndPaintingANumber)->Arg(false)->Arg(true);

} // namespace
