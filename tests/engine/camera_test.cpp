/*
 * Places plain coloured squares in the world and on canvases, and reads the colour at chosen
 * canvas points to learn what was drawn, where and on top of what. The fixture makes one camera
 * with a black background, so black means that nothing covers the point. Canvas coordinates have
 * their origin in the middle. Changes to position, order or layers show in the next picture at
 * once, while following, shaking and fading to black need frames to run.
 */
#include "engine/draw/camera.h"
#include "engine/draw/sprite_renderer.h"
#include "tests/support/picture_test.h"

using namespace engine;
using testing::ElementsAre;

namespace {

/// Lets its children show only in the right half.
struct RightHalf : Drawable {
    void Draw(Painter&) const override {}
    // Children at a negative x are cut away; the right side stays open as far as 500.
    std::optional<Box> ChildClip() const override { return Box{{0, -500}, {500, 500}}; }
};

struct CameraTest : PictureTest {
    /// 400 art pixels, or two units of the world, square.
    SpriteRenderer& Square(const std::string& color, Vec2 position = {}, Object* parent = nullptr)
    {
        Object& object = Object::Create(color, parent);
        object.position = position;
        object.scale = {10, 10};
        auto& square = object.Add<SpriteRenderer>();
        square.sprite = {"Test", color};
        return square;
    }

    Canvas& NewCanvas(Object* parent = nullptr) { return Object::Create("Canvas", parent).Add<Canvas>(); }

    Camera& camera = *Make(R"({"Camera": {"background": "#000000"}})").Get<Camera>();
};

TEST_F(CameraTest, TheWorldIsSortedByOrderThenFromTheBackThenAsShown)
{
    // The squares are two units high and 0.4 apart, so both cover the centre. At equal order the
    // one lower down is nearer and lies on top.
    SpriteRenderer& front = Square("red", {0, -0.2});
    SpriteRenderer& back = Square("green", {0, 0.2});
    EXPECT_EQ(ColorOnCanvas({}), Red);
    back.order = 1;
    EXPECT_EQ(ColorOnCanvas({}), Green);

    front.order = 1;
    // Now order and place are equal, and what was shown last wins. That is green at first;
    // switching red off and on makes it the latest.
    front.Owner().position = back.Owner().position;
    EXPECT_EQ(ColorOnCanvas({}), Green);
    front.Owner().SetActive(false);
    front.Owner().SetActive(true);
    EXPECT_EQ(ColorOnCanvas({}), Red);
    front.Owner().Destroy();
    EXPECT_EQ(ColorOnCanvas({}), Green);
}

TEST_F(CameraTest, ItShowsOnlyItsLayersInsideItsViewport)
{
    Square("red").tiled = Vec2{5, 5};
    // Made later at the same place, green would hide red if the camera did not leave out its
    // layer.
    Square("green").Owner().layer = "monster";
    camera.layers = {{Layer()}};
    // A quarter of 1920 is 480, so the picture begins at x = -480: the point at -460 is inside and
    // the one at -500 outside.
    camera.viewport = {{0.25, 0}, {1, 1}};
    EXPECT_EQ(ColorOnCanvas(camera.WorldToCanvas({})), Red);
    EXPECT_EQ(ColorOnCanvas({-460, 500}), Red);
    EXPECT_EQ(ColorOnCanvas({-500, 500}), Black);
}

TEST_F(CameraTest, ThingsAreDrawnWhereTheConversionSays)
{
    camera.Owner().position = {10, 5};
    camera.orthographicSize = 5.4;
    Square("red", {14, 7});
    // The view is 10.8 units high on 1080 canvas pixels, so a unit is 100 pixels. The offset of
    // (4, 2) units becomes (400, 200), and the square reaches 100 pixels to each side: 485 is
    // within it, 515 is not.
    EXPECT_LT(Distance(camera.WorldToCanvas({14, 7}), {400, 200}), 0.01);
    EXPECT_EQ(ColorOnCanvas({485, 285}), Red);
    EXPECT_EQ(ColorOnCanvas({515, 200}), Black);
}

TEST_F(CameraTest, ItFollowsWhatIsDrawnAndKeepsInsideItsBounds)
{
    Object& hero = Object::Create("Hero");
    hero.position = {3, 1};
    hero.drawOffset = {-0.5, 0};
    camera.follow = hero;
    RunFrames(1);
    // The target is where the hero is drawn: 3 - 0.5 = 2.5.
    EXPECT_EQ(camera.Owner().position, (Vec2{2.5, 1}));

    camera.bounds = Box{{-20, -3}, {5, 1}};
    RunFrames(1);
    EXPECT_NEAR(camera.View().max.x, 5, 0.001);
    // The bounds are only four units high, less than the view, so the camera rests at their
    // middle: (-3 + 1) / 2 = -1. Across there is room, and the view's right edge stops at 5.
    EXPECT_EQ(camera.Owner().position.y, -1);

    hero.Destroy();
    RunFrames(1);
    // With its target gone the camera stays where it was.
    EXPECT_EQ(camera.Owner().position.y, -1);
}

TEST_F(CameraTest, WhatItFollowsDoesNotTremble)
{
    Object& hero = Object::Create("Hero");
    Square("quarters", {0.123, 0.377}, &hero);
    camera.follow = hero;
    const Bitmap first = screen.TakePicture();
    for (int frame = 0; frame < 8; ++frame) {
        hero.position += {0.013, 0.021};
        RunFrames(1);
        // Sprite and camera move by the same small step each frame. If the two were rounded
        // differently, or the camera lagged by a frame, some pixel would change.
        EXPECT_TRUE(screen.TakePicture().pixels == first.pixels) << frame;
    }
}

TEST_F(CameraTest, AShakeMovesThePictureAndEnds)
{
    Square("red");
    const Bitmap calm = screen.TakePicture();
    camera.Shake(1, 0.5);
    RunFrames(2);
    EXPECT_FALSE(screen.TakePicture().pixels == calm.pixels);
    RunSeconds(1);
    EXPECT_TRUE(screen.TakePicture().pixels == calm.pixels);
}

TEST_F(CameraTest, AFadeDarkensTheWorldButNoCanvas)
{
    Square("red");
    Square("green", {600, 0}, &NewCanvas().Owner());
    camera.FadeToBlack(1);
    RunSeconds(0.5);
    // Halfway through the fade half of the red is left, 0x80 of 0xff. Another 0.6 seconds take it
    // past its end.
    EXPECT_THAT(ColorOnCanvas({}), Looks(Color::Rgb(0x800000)));
    RunSeconds(0.6);
    EXPECT_EQ(ColorOnCanvas({}), Black);
    EXPECT_EQ(ColorOnCanvas({600, 0}), Green);
    camera.FadeBack(0);
    // A fade of no length is complete without running a frame.
    EXPECT_EQ(ColorOnCanvas({}), Red);
}

TEST_F(CameraTest, CanvasesAreSortedByOrderThenByTheTreeAndHiddenByLayer)
{
    Canvas& first = NewCanvas();
    Canvas& inner = NewCanvas(&first.Owner());
    Canvas& second = NewCanvas();
    // A high order inside a canvas sorts only within that canvas; it does not lift red above the
    // other canvases.
    Square("red", {}, &first.Owner()).order = 5;
    Square("green", {}, &inner.Owner());
    Square("blue", {}, &second.Owner());
    // At equal order a later canvas lies above an earlier one, and a child canvas above its
    // parent.
    EXPECT_THAT(Canvas::TopFirst(), ElementsAre(&second, &inner, &first));
    EXPECT_EQ(ColorOnCanvas({}), Blue);

    inner.order = 1;
    EXPECT_EQ(ColorOnCanvas({}), Green);

    first.Owner().layer = "sleep";
    screen.layers = {{Layer("sleep")}};
    // The layer of each canvas decides by itself: the inner one disappears although its parent is
    // shown.
    EXPECT_THAT(Canvas::TopFirst(), ElementsAre(&first));
    EXPECT_EQ(ColorOnCanvas({}), Red);
}

TEST_F(CameraTest, OnACanvasParentsFadeAndClipTheirChildren)
{
    Object& canvas = NewCanvas().Owner();
    Object& window = Object::Create("Window", &canvas);
    window.Add<RightHalf>();
    Square("red", {}, &window);
    canvas.opacity = window.opacity = 0.5;
    // Opacities multiply along the parents: 0.5 * 0.5 leaves a quarter of 0xff, about 0x40.
    EXPECT_THAT(ColorOnCanvas({50, 0}), Looks(Color::Rgb(0x400000)));
    EXPECT_EQ(ColorOnCanvas({-50, 0}), Black);
}

TEST_F(CameraTest, ACanvasInTheWorldMeasuresInArtPixelsAndIsSortedAsOne)
{
    Canvas& bar = NewCanvas();
    bar.inWorld = true;
    bar.Owner().position = {2, 0};
    // At 200 art pixels to the unit, 300 pixels down are 1.5 units. The order of 9 again counts
    // only inside the bar.
    Square("red", {0, -300}, &bar.Owner()).order = 9;
    EXPECT_THAT(Canvas::TopFirst(), testing::IsEmpty());
    EXPECT_EQ(ColorOnCanvas({400, -300}), Red);
    // Green stands lower than the bar's own position at y = 0, so it is in front of the whole bar,
    // red included.
    Square("green", {2, -1});
    EXPECT_EQ(ColorOnCanvas({400, -300}), Green);
}

TEST_F(CameraTest, WideWindowsSeeMoreNarrowOnesGetBarsAndAPresetDrawsFewerLines)
{
    screen.windowWidth = 2400;
    screen.windowHeight = 1080;
    world.platform.facts.unsafeRim.left = 100;
    screen.mostLines = 480;
    EXPECT_EQ(screen.SafeArea(), (Box{{-1100, -540}, {1200, 540}}));
    // The height is held to 480 lines and the width follows: 2400 * 480 / 1080 is about 1067.
    EXPECT_EQ(screen.Compose().rect, (PixelRect{0, 0, 1067, 480}));

    screen.windowWidth = 640;
    EXPECT_EQ(screen.Area().Size(), (Vec2{1920, 1080}));
    // A width of 640 allows a height of 360 at 16:9, which leaves bars of (1080 - 360) / 2 = 360
    // above and below. At 360 lines the limit of 480 no longer matters.
    EXPECT_EQ(screen.InWindow(), (PixelRect{0, 360, 640, 720}));
    EXPECT_EQ(screen.Compose().rect, (PixelRect{0, 0, 640, 360}));
}

} // namespace
