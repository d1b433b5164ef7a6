/*
 * Works out how the canvas, 1080 units high, lies in the window, and composes what the World shows
 * into a frame. `InWindow` is the base: the other measures derive from its rectangle, so they
 * follow window changes at once. `Compose` paints at the resolution from `Lines`, and the picture
 * functions rasterize its result.
 */
#include "engine/draw/screen.h"

#include "engine/app/world.h"
#include "engine/draw/camera.h"
#include "engine/draw/drawable.h"
#include "engine/draw/pictures.h"
#include "engine/draw/raster.h"

namespace engine {
namespace {

constexpr float CentimetresPerInch = 2.54f;

} // namespace

Box Screen::Area() const
{
    const PixelRect shown = InWindow();
    // Rounding the height in `InWindow` can leave the width a little short: 1000 by 563 pixels
    // give 1918.3 units, which the maximum lifts to 1920.
    return Box::Around({}, {std::max(CanvasHeight * shown.Width() / shown.Height(), leastCanvasWidth), CanvasHeight});
}

Box Screen::SafeArea() const
{
    const Box area = Area();
    const Insets& unsafeRim = World::Current().platform.facts.unsafeRim;
    return {area.min + Vec2{unsafeRim.left, unsafeRim.bottom}, area.max - Vec2{unsafeRim.right, unsafeRim.top}};
}

PixelRect Screen::InWindow() const
{
    const float fitting = windowWidth * CanvasHeight / std::max(leastCanvasWidth, 1.0f);
    // A window of 1200 by 1920 gets 675 rows, from row 622 on. At least one row remains, as other
    // methods divide by the height.
    const int height = std::max(std::min(windowHeight, static_cast<int>(std::lround(fitting))), 1);
    const int top = (windowHeight - height) / 2;
    return {0, top, std::max(windowWidth, 1), top + height};
}

int Screen::Lines() const
{
    const int available = InWindow().Height();
    return std::clamp(mostLines.value_or(available), 1, available);
}

Affine Screen::CanvasToWindow() const
{
    const PixelRect shown = InWindow();
    const Vec2 middle = Vec2{float(shown.left + shown.right), float(shown.top + shown.bottom)} / 2;
    // Canvas y grows upwards and window rows count downwards, hence the -1.
    return Affine::Of(middle, 0, Vec2{1, -1} * (shown.Height() / CanvasHeight));
}

float Screen::UnitsPerCentimetre() const
{
    return dpi / CentimetresPerInch * CanvasHeight / InWindow().Height();
}

Frame Screen::Compose() const
{
    const PixelRect shown = InWindow();
    const int lines = Lines();
    const float width = static_cast<float>(shown.Width()) / shown.Height() * lines;
    // With `mostLines` at 720, a window of 1920 by 1080 gives a frame of 1280 by 720.
    Frame frame{{0, 0, std::max(static_cast<int>(std::lround(width)), 1), lines}};

    Painter painter(frame);
    painter.Transformed(Affine::Of({}, 0, Vec2{1, 1} * (lines / CanvasHeight)), 1, [&] {
        for (const Camera* camera : Camera::All())
            camera->Draw(painter, lines / CanvasHeight);
        std::vector<Canvas*> canvases = Canvas::TopFirst();
        // The topmost canvas has to be painted last, over the others.
        std::ranges::reverse(canvases);
        for (const Canvas* canvas : canvases)
            painter.Transformed(canvas->Owner().DrawnTransform(), DrawnOpacity(canvas->Owner()),
                                [&] { canvas->Draw(painter); });
    });
    // Only after all painting, as bitmaps handed out by reference stay just until then. Each call
    // of `Compose`, even for `TakePicture`, thus counts as a frame there.
    Service<Pictures>().EndFrame();
    return frame;
}

Bitmap Screen::TakePicture() const
{
    return Rasterize(Compose());
}

void Screen::SavePicture(const std::filesystem::path& file) const
{
    TakePicture().SavePng(file);
}

} // namespace engine
