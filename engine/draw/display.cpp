/*
 * Show compares a new frame with the last one, has the rectangle that differs presented, and keeps
 * the frame for the next comparison. The software display writes straight into the window's pixels
 * if their format and the height fit. Otherwise it draws into a spare bitmap, which it keeps
 * between frames, and has SDL stretch that.
 */
#include "engine/draw/display.h"

#include "engine/base/log.h"
#include "engine/draw/raster.h"
#include "engine/draw/sdl.h"

namespace engine {
namespace {

class SoftwareDisplay : public Display {
public:
    explicit SoftwareDisplay(SDL_Window& window) : window(window) {}

private:
    void Present(const Frame& frame, const PixelRect& change, const PixelRect& inWindow) override
    {
        SDL_Surface* surface = SDL_GetWindowSurface(&window);
        if (!surface)
            return LogError("The window cannot be drawn in: {}", SDL_GetError());
        // It has been resized again, and an event will say so.
        if (inWindow.Within({0, 0, surface->w, surface->h}) != inWindow)
            return;

        // The bars need painting only along with the whole picture; a smaller change lies between
        // them and leaves them as they were.
        const bool whole = change == frame.rect;
        if (whole)
            FillBars(*surface, inWindow);
        if (!IsLikeOurs(*surface) || inWindow.Height() != frame.rect.Height()) {
            DrawAndStretch(frame, change, *surface, inWindow);
            SDL_UpdateWindowSurface(&window);
            return;
        }

        // Besides freeing memory, this makes the next stretched frame start from a full drawing: a
        // leftover of the right size would get only the latest change drawn over an old picture.
        spare = {};
        // SDL gives the pitch in bytes, but the rasterizer steps in pixels.
        const ptrdiff_t stride = surface->pitch / sizeof(Pixel);
        Rasterize(frame, change, {static_cast<Pixel*>(surface->pixels) + inWindow.top * stride, stride});
        // The change counts from the frame's top and SDL from the window's, so the upper bar's
        // height is added. A whole drawing also sends the bars.
        SDL_Rect updated = whole ? surface->clip_rect : sdl::RectOf(change);
        updated.y += whole ? 0 : inWindow.top;
        SDL_UpdateWindowSurfaceRects(&window, &updated, 1);
    }

    static bool IsLikeOurs(const SDL_Surface& surface)
    {
        return surface.format->format == SDL_PIXELFORMAT_XRGB8888 || surface.format->format == SDL_PIXELFORMAT_ARGB8888;
    }

    static void FillBars(SDL_Surface& surface, const PixelRect& inWindow)
    {
        // The lower bar is given the full surface height and so reaches past the end; SDL cuts it
        // off there.
        const SDL_Rect bars[]{{0, 0, surface.w, inWindow.top}, {0, inWindow.bottom, surface.w, surface.h}};
        SDL_FillRects(&surface, bars, std::size(bars), SDL_MapRGB(surface.format, 0, 0, 0));
    }

    void DrawAndStretch(const Frame& frame, const PixelRect& change, SDL_Surface& surface, const PixelRect& inWindow)
    {
        if (spare.Rect() == frame.rect)
            Rasterize(frame, change, {spare.pixels.data(), spare.width});
        else
            spare = Rasterize(frame);

        SDL_Rect place = sdl::RectOf(inWindow);
        // SDL's linear stretch wants two 32-bit surfaces of one format, so the spare takes on the
        // window's. For other formats the scaled blit converts.
        if (IsLikeOurs(surface))
            SDL_SoftStretchLinear(sdl::SurfaceOf(spare, surface.format->format).get(), nullptr, &surface, &place);
        else
            SDL_BlitScaled(sdl::SurfaceOf(spare, SDL_PIXELFORMAT_XRGB8888).get(), nullptr, &surface, &place);
    }

    SDL_Window& window;
    Bitmap spare; ///< Holds the picture while the window's pixels are of another size or kind.
};

} // namespace

bool Display::Show(Frame frame, const PixelRect& inWindow)
{
    const PixelRect change = frame.ChangeSince(shown);
    if (!change.IsEmpty())
        Present(frame, change, inWindow);
    shown = std::move(frame);
    return !change.IsEmpty();
}

std::unique_ptr<Display> OpenSoftwareDisplay(SDL_Window& window)
{
    // Or else SDL would carry the finished pixels to the window through OpenGL. Only X11 can do without.
    if (SDL_GetCurrentVideoDriver() == std::string_view("x11"))
        SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    return std::make_unique<SoftwareDisplay>(window);
}

} // namespace engine
