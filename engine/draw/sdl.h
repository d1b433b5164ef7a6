#pragma once

#include "engine/draw/bitmap.h"

#include <SDL.h>

/// For the few source files that speak to SDL; no other header includes this.
namespace engine::sdl {

struct Free {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
    void operator()(SDL_Texture* texture) const { SDL_DestroyTexture(texture); }
    void operator()(SDL_Renderer* renderer) const { SDL_DestroyRenderer(renderer); }
    void operator()(SDL_Window* window) const { SDL_DestroyWindow(window); }
    void operator()(char* text) const { SDL_free(text); }
};

template <class T>
using Owned = std::unique_ptr<T, Free>;

/// A surface that shares the bitmap's pixels.
inline Owned<SDL_Surface> SurfaceOf(const Bitmap& bitmap, Uint32 format)
{
    return Owned<SDL_Surface>(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<Pixel*>(bitmap.pixels.data()), bitmap.width,
                                                                 bitmap.height, 32, bitmap.width * sizeof(Pixel),
                                                                 format));
}

inline SDL_Rect RectOf(const PixelRect& rect)
{
    return {rect.left, rect.top, rect.Width(), rect.Height()};
}

} // namespace engine::sdl
