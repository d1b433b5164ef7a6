/*
 * Checks drawing from the painter's calls down to single pixels, along with the sprite pictures
 * and the cache behind them. A test records calls into a frame, rasterizes it and compares colours
 * at chosen pixels or counts the pixels of one colour. Painter coordinates have their origin in
 * the middle with y pointing up, while pixels count from the top left, so the point (10, 10) is
 * pixel (60, 40). Other tests compare two frames, feed in broken files or extreme numbers, or step
 * the cache frame by frame.
 */
#include "engine/draw/pictures.h"
#include "engine/draw/raster.h"
#include "tests/support/logged_errors.h"
#include "tests/support/picture_test.h"

#include <thread>

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

constexpr Box Everything{{-50, -50}, {50, 50}};

struct PainterTest : PictureTest {
    /// 100 pixels square, with the origin in the middle.
    static Frame Paint(const std::function<void(Painter&)>& paint)
    {
        Frame frame{{0, 0, 100, 100}};
        Painter painter(frame);
        paint(painter);
        return frame;
    }

    static Bitmap Picture(const std::function<void(Painter&)>& paint) { return Rasterize(Paint(paint)); }

    /// The middles of the four quarters of a sprite of 40 pixels, in reading order.
    static std::vector<Color> Quarters(const Bitmap& picture)
    {
        // A centred sprite of 40 pixels covers 30 to 70, so its quarters have their middles at 40
        // and 60.
        return {picture.At(40, 40), picture.At(60, 40), picture.At(40, 60), picture.At(60, 60)};
    }

    static int Count(const Bitmap& picture, Color color) { return std::ranges::count(picture.pixels, ToPixel(color)); }

    SpritePtr quarters = FindSprite({"Test", "quarters"});
    SpritePtr red = FindSprite({"Test", "red"});
};

TEST_F(PainterTest, SpritesAreMirroredTurnedAndScaled)
{
    // Turning goes counterclockwise: at 90 degrees the green of the top right arrives at the top
    // left. In the last case the sprite is 10 pixels wide around pixel (60, 40), so a single
    // sample hits it, just right of and below its centre, where it is white.
    const std::pair<Affine, std::vector<Color>> cases[]{
        {{}, {Red, Green, Blue, White}},
        {Affine::Of({}, 0, {-1, 1}), {Green, Red, White, Blue}},
        {Affine::Of({}, 0, {1, -1}), {Blue, White, Red, Green}},
        {Affine::Of({}, 90), {Green, White, Red, Blue}},
        {Affine::Of({}, 20, {2, 2}), {Red, Green, Blue, White}},
        {Affine::Of({10, 10}, 0, {0.25, 0.25}), {Black, White, Black, Black}},
    };
    for (const auto& [place, colors] : cases)
        EXPECT_EQ(Quarters(Picture([&](Painter& painter) { painter.Draw(quarters, place); })), colors);
}

TEST_F(PainterTest, AtItsOwnSizeASpriteStaysSharpBetweenPixels)
{
    // Any blending between pixels would cost some colour part of its 400 exact matches, so the
    // fractional position has to be rounded to whole pixels.
    const Bitmap picture = Picture([&](Painter& painter) { painter.Draw(quarters, Affine::Of({0.4, -3.5})); });
    for (const Color color : {Red, Green, Blue, White})
        EXPECT_EQ(Count(picture, color), 20 * 20);
}

TEST_F(PainterTest, AKeptCopyLooksLikeTheFirstDrawingAndHasSoftEdges)
{
    const auto paint = [&](Painter& painter) { painter.Draw(red, Affine::Of({3, 4}, 30)); };
    const Bitmap first = Picture(paint);
    const Frame second = Paint(paint);
    // The sprite is turned by 30 degrees, yet its stamp is upright, so the second frame must be
    // using a picture that was turned beforehand.
    EXPECT_TRUE(IsUpright(second.stamps.at(0).place));
    EXPECT_TRUE(Rasterize(second).pixels == first.pixels);
    // Whatever is neither pure red nor pure black is a blended edge pixel.
    EXPECT_GT(100 * 100 - Count(first, Red) - Count(first, Black), 100);
}

TEST_F(PainterTest, ShadesTintFadeFlashAndAdd)
{
    const std::pair<Shade, Color> cases[]{
        {{Color::Rgb(0x80ffff)}, Color::Rgb(0x800000)},
        {{White.Faded(0.5)}, Color::Rgb(0x800080)},
        {{.flash = 1}, White},
        {{.flash = 0.5}, Color::Rgb(0xff8080)},
        {{.additive = true}, Color::Rgb(0xff00ff)},
    };
    for (const auto& [shade, color] : cases) {
        const Bitmap picture = Picture([&](Painter& painter) {
            painter.DrawPanel({Blue}, Everything);
            painter.Draw(red, Affine::Of({}, 45), shade);
        });
        EXPECT_THAT(picture.At(50, 50), Looks(color));
        // Turned by 45 degrees, the sprite is a diamond reaching about 28 pixels from the centre.
        // This pixel is inside its bounding box but outside the diamond, so no shade may touch it.
        EXPECT_EQ(picture.At(27, 27), Blue);
    }
}

TEST_F(PainterTest, FillsShowTheirPartOfSpritesAndPanels)
{
    using enum Fill::Kind;
    // Round fills start at the top: a quarter clockwise shows the top right, and three quarters
    // counterclockwise show all but the top right.
    const std::pair<Fill, std::vector<Color>> cases[]{
        {{FromLeft, 0.5}, {Red, Black, Red, Black}},     {{FromRight, 0.5}, {Black, Red, Black, Red}},
        {{FromTop, 0.5}, {Red, Red, Black, Black}},      {{FromBottom, 0.5}, {Black, Black, Red, Red}},
        {{Clockwise, 0.25}, {Black, Red, Black, Black}}, {{CounterClockwise, 0.75}, {Red, Black, Red, Red}},
        {{Clockwise, 0}, {Black, Black, Black, Black}},
    };
    for (const auto& [fill, colors] : cases) {
        EXPECT_EQ(Quarters(Picture([&](Painter& p) { p.DrawStretched(red, Everything, {}, fill); })), colors);
        EXPECT_EQ(Quarters(Picture([&](Painter& p) { p.DrawPanel({Red}, Everything, White, fill); })), colors);
        const Bitmap tilted = Picture([&](Painter& p) {
            // A tilt of 5 degrees moves the sampled points by less than a pixel relative to the
            // panel, so the same quarters must be filled.
            p.Transformed(Affine::Of({}, 5), 1, [&] { p.DrawPanel({Red}, Everything, White, fill); });
        });
        EXPECT_EQ(Quarters(tilted), colors);
    }
}

TEST_F(PainterTest, APanelHasRoundCornersAnOutlineAndAGradient)
{
    const PanelStyle style{.color = Red, .bottomColor = Blue, .radius = 20, .outline = 4, .outlineColor = Green};
    const Bitmap picture = Picture([&](Painter& painter) { painter.DrawPanel(style, Everything); });
    // The corner circle is centred on (20, 20). This pixel is about 23 away and so outside the
    // radius of 20, while (7, 7) is about 18 away and falls in the outline between 16 and 20.
    EXPECT_EQ(picture.At(3, 3), Black);
    EXPECT_EQ(picture.At(96, 96), Black);
    for (const auto [x, y] : {std::pair(50, 0), {50, 99}, {0, 50}, {96, 50}, {7, 7}})
        EXPECT_EQ(picture.At(x, y), Green);
    // The first pixel inside the outline at half height shows the gradient halfway from red to
    // blue.
    EXPECT_THAT(picture.At(4, 50), Looks(Color::Rgb(0x7f0080)));
    EXPECT_GT(picture.At(50, 4).r, 240);
}

TEST_F(PainterTest, TilesAndSlicesCoverTheirBoxWithoutSeamsAtAnyScale)
{
    // The borders of 9 come to fractions of a pixel at the odd scales, 3.33 at 0.37, where
    // neighbouring pieces could leave a gap or a blended line. The box always ends up 90 by 70
    // pixels, and each of them must be pure red.
    const SpritePtr framed =
        std::make_shared<Sprite>(Sprite{.size = {40, 40}, .border = {9, 9, 9, 9}, .page = "Test-0", .corner = {40, 0}});
    for (const float scale : {0.37f, 1.0f, 1.13f}) {
        const Box box = Box::Around({}, Vec2{90, 70} / scale);
        for (const auto draw : {&Painter::DrawTiled, &Painter::DrawSliced}) {
            const Bitmap picture = Picture([&](Painter& painter) {
                painter.Transformed(Affine::Of({}, 0, {scale, scale}), 1, [&] { (painter.*draw)(framed, box, {}); });
            });
            EXPECT_EQ(Count(picture, Red), 90 * 70) << scale;
        }
    }
}

TEST_F(PainterTest, WildNumbersBreakNothing)
{
    // Nothing is compared here: the test passes if every drawing call and the rasterizing come to
    // an end without a crash, whether the number is a size, a position, a scale or a fill.
    for (const float wild : {0.0f, -1.0f, 1e-30f, 3e3f, 1e30f, INFINITY, NAN}) {
        Picture([&](Painter& painter) {
            const auto drawAll = [&](const Box& box) {
                painter.Draw(red, Affine::Of({}, 10), {.flash = wild});
                painter.DrawSliced(quarters, box);
                painter.DrawTiled(red, box);
                painter.DrawPanel({.radius = wild, .outline = wild}, box, White, {Fill::Kind::FromLeft, wild});
                painter.DrawText({"가", {.outline = wild}}, {});
            };
            drawAll({{}, {wild, 5}});
            painter.DrawText({"가", {.size = wild}, wild}, {});
            painter.Transformed(Affine::Of({wild, 0}), 1, [&] { drawAll(Everything); });
            painter.Transformed(Affine::Of({}, 0, {wild, wild}), 1, [&] { drawAll(Everything); });
        });
    }
}

TEST_F(PainterTest, AFrameKnowsWhatChangedSinceTheLast)
{
    const auto scene = [&](float x) {
        return Paint([&](Painter& painter) {
            painter.DrawPanel({Blue}, Everything);
            painter.Draw(red, Affine::Of({x, 0}));
            painter.DrawText({"1", {}}, {-50, 50});
        });
    };
    // A shift of 0.2 lands on the same pixels, so nothing has changed. A shift of 10 changes the
    // old and the new place together, 30 to 80 across, and a sprite moved out of the frame leaves
    // only its old place.
    EXPECT_TRUE(scene(0).ChangeSince(scene(0.2)).IsEmpty());
    EXPECT_EQ(scene(10).ChangeSince(scene(0)), (PixelRect{30, 30, 80, 70}));
    EXPECT_EQ(scene(500).ChangeSince(scene(0)), (PixelRect{30, 30, 70, 70}));
}

TEST_F(PainterTest, BrokenContentIsNamedAndTheOtherPageStandsIn)
{
    assets.AddFile("Test-0@1x.png", PngOf(Page(1)).substr(0, 20));
    assets.AddFile("Torn.atlas.json", R"({"sprites": {"a": {"size": [-1, 4]}, "b": {"size": [4, 4]}}})");
    const LoggedErrors errors;

    // The first page is cut off after 20 bytes and cannot be decoded, yet the sprite has to appear
    // in its usual size.
    EXPECT_EQ(Count(Picture([&](Painter& painter) { painter.Draw(red); }), Red), 40 * 40);
    EXPECT_THAT(SpriteNamesIn("Torn"), ElementsAre("b"));
    EXPECT_FALSE(FindSprite({"Test", "purple"}));
    EXPECT_FALSE(FindSprite({"Gone", "red"}));
    EXPECT_FALSE(FindSprite({}));
    // The errors come in the order of the calls above. There are four of them, so looking up an
    // empty name must fail without logging anything.
    EXPECT_THAT(errors.lines, ElementsAre(HasSubstr("Test-0@1x.png"), HasSubstr("Torn.atlas.json: sprites.a"),
                                          HasSubstr("purple"), HasSubstr("Gone.atlas.json")));
}

TEST_F(PainterTest, AnEnlargedSpriteComesFromTheLargePageAsSoonAsThatIsDecoded)
{
    Pictures& pictures = world.Get<Pictures>();
    // At 0.3 the sprite needs 12 pixels, and a picture of half its size, 20 wide, still covers
    // that.
    EXPECT_EQ(pictures.OfSprite(*red, 0.3)->width, 20);
    EXPECT_EQ(pictures.OfSprite(*red, 1.1)->width, 40);

    pictures.decodesInBackground = true;
    EXPECT_EQ(pictures.OfSprite(*red, 1.5)->width, 40);
    // The wait ends after 10,000 rounds of a millisecond or more, so a page that never arrives
    // fails the check below instead of hanging the test.
    for (int wait = 0; wait < 10'000 && pictures.OfSprite(*red, 1.5)->width == 40; ++wait) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        pictures.EndFrame();
    }
    // Quarters is on the same page as red, so its large picture has to be there without another
    // wait.
    EXPECT_EQ(pictures.OfSprite(*quarters, 1.5)->width, 80);
}

TEST_F(PainterTest, WhatShowsThroughACoveringPanelIsStillDrawn)
{
    // The panel lets half through, once because of its tint and once because of its own colour, so
    // covering the whole frame must not cause the sprite beneath to be skipped.
    const std::pair<PanelStyle, Color> covers[]{{{Blue}, White.Faded(0.5)}, {{Blue.Faded(0.5)}, White}};
    for (const auto& [style, tint] : covers) {
        const Bitmap picture = Picture([&](Painter& painter) {
            painter.Draw(red);
            painter.DrawPanel(style, Everything, tint);
        });
        EXPECT_THAT(picture.At(50, 50), Looks(Color::Rgb(0x800080)));
    }
}

TEST_F(PainterTest, BesideWhatCoversItAPictureIsAsIfNothingDid)
{
    Frame frame = Paint([&](Painter& painter) {
        painter.Draw(quarters, Affine::Of({5, 5}, 30, {2.3, 2.3}));
        painter.Draw(quarters, Affine::Of({-20, 3}, 0, {-1, 1}), {.flash = 0.5});
    });
    Bitmap expected = Rasterize(frame);
    // Columns run from left up to but not including right, and the last two strips overlap. Each
    // strip is painted into the expected picture by hand and added to the frame as a panel on top,
    // so leaving out hidden pixels must not alter the visible ones beside them.
    for (const auto& [left, right] : {std::pair(10, 33), {55, 70}, {64, 81}}) {
        for (int y = 0; y < expected.height; ++y)
            std::fill(expected.Row(y) + left, expected.Row(y) + right, ToPixel(Blue));
        const Frame cover =
            Paint([&](Painter& painter) { painter.DrawPanel({Blue}, {{left - 50.0f, -50}, {right - 50.0f, 50}}); });
        frame.stamps.insert(frame.stamps.end(), cover.stamps.begin(), cover.stamps.end());
    }
    EXPECT_TRUE(Rasterize(frame).pixels == expected.pixels);
}

TEST_F(PainterTest, EveryPixelOfARowIsBlendedOnceWhateverItsLength)
{
    // Blending a pixel twice or leaving one out would change the count. If pixels are blended in
    // groups of 4 or 8, these widths include rows shorter than a group and rows with a remainder.
    for (int width = 1; width < 14; ++width) {
        const Bitmap picture =
            Picture([&](Painter& painter) { painter.DrawPanel({Red.Faded(0.5)}, {{}, {float(width), 1}}); });
        EXPECT_EQ(Count(picture, Color::Rgb(0x800000)), width);
    }
}

TEST_F(PainterTest, APictureWithoutAnAtlasBecomesASpriteOrNone)
{
    const SpritePtr sprite = DecodeSprite(PngOf(Page(1).Cropped({0, 0, 40, 40})));
    EXPECT_THAT(Quarters(Picture([&](Painter& painter) { painter.Draw(sprite); })),
                ElementsAre(Red, Green, Blue, White));
    Service<Assets>().AddFile("quarters.png", PngOf(Page(1).Cropped({0, 0, 40, 40})));
    const SpritePtr loose = FindSprite(SpriteName::Parse("quarters.png").value());
    EXPECT_THAT(Quarters(Picture([&](Painter& painter) { painter.Draw(loose); })),
                ElementsAre(Red, Green, Blue, White));
    EXPECT_FALSE(DecodeSprite("<html>"));
    EXPECT_FALSE(DecodeSprite(""));
}

TEST(Cache, OverBudgetItDropsWhatWentUnusedLongestButNeverWhatTheFrameUsed)
{
    // Finding an entry counts as using it. Key 1 is found in each frame and key 3 is new in the
    // last, so key 2 is the one to go once the three entries have used up the 30,000 bytes.
    Cache<int> cache({.bytes = 30'000, .idleFrames = 100});
    for (const int key : {1, 2, 3}) {
        cache.Add({key}, key, 10'000);
        cache.Find({1});
        cache.EndFrame();
    }
    EXPECT_TRUE(cache.Find({1}));
    EXPECT_FALSE(cache.Find({2}));

    // This entry alone is larger than the budget but stays because it was added in this frame. Key
    // 3 must not be looked up before EndFrame, as that would count as a use and keep it.
    cache.Add({4}, 4, 90'000);
    cache.EndFrame();
    EXPECT_TRUE(cache.Find({4}));
    EXPECT_FALSE(cache.Find({3}));
}

TEST(Cache, WhatGoesUnusedForLongIsDroppedThoughThereIsRoom)
{
    Cache<int> cache({.bytes = 30'000, .idleFrames = 100});
    cache.Add({1}, 1, 10);
    cache.Add({2}, 2, 10);
    for (int frame = 0; frame < 200; ++frame) {
        // Added at frame 150, key 3 has been idle for about 50 frames at the end, under the limit
        // of 100, while key 2 has been idle for all 200.
        if (frame == 150)
            cache.Add({3}, 3, 10);
        cache.Find({1});
        cache.EndFrame();
    }
    EXPECT_TRUE(cache.Find({1}));
    EXPECT_FALSE(cache.Find({2}));
    EXPECT_TRUE(cache.Find({3}));
}

} // namespace
