/*
 * Makes, reshapes and finishes bitmaps whose colours are multiplied by alpha. `PictureFile`
 * decodes a file once and keeps SDL's surface; `Cut` copies parts out of it and does the
 * multiplying there. `Cropped` and `Halved` work on pixels already multiplied and return new
 * bitmaps with ids of their own. `Finish` comes last: it records where rows are opaque and hands
 * the bitmap on as const, since a later change of pixels would make those records wrong.
 */
#include "engine/draw/bitmap.h"

#include "engine/base/log.h"
#include "engine/draw/sdl.h"

#include <SDL_image.h>

#include <atomic>

namespace engine {
namespace {

constexpr Pixel EveryOtherChannel = 0x00ff00ff;

// Multiplying by alpha + 1 and shifting by 8 stands in for dividing by 255: alpha 255 leaves a
// channel as it is, alpha 0 clears it, and 200 at alpha 128 becomes 200 * 129 >> 8 = 100. Red and
// blue share one multiplication, because 255 * 256 still fits the 16 bits each of them has.
Pixel MultipliedByAlpha(uint32_t argb)
{
    const uint32_t alpha = argb >> 24;
    const uint32_t share = alpha + 1;
    return alpha << 24 | ((argb & EveryOtherChannel) * share >> 8 & EveryOtherChannel) |
           ((argb & 0xff00) * share >> 8 & 0xff00);
}

uint32_t WithRedAndBlueSwapped(uint32_t pixel)
{
    return (pixel & ~EveryOtherChannel) | std::rotl(pixel & EveryOtherChannel, 16);
}

// Takes two channels at a time, each with 16 bits of room, so four times 255 cannot spill into its
// neighbour. The added 2 rounds to nearest: 255, 255, 0 and 0 give 512 >> 2 = 128. As colours are
// already multiplied, clear pixels do not tint the result.
Pixel Average(Pixel a, Pixel b, Pixel c, Pixel d)
{
    const auto half = [&](int shift) {
        const auto part = [&](Pixel pixel) { return pixel >> shift & EveryOtherChannel; };
        return ((part(a) + part(b) + part(c) + part(d) + 0x00020002) >> 2 & EveryOtherChannel) << shift;
    };
    return half(0) | half(8);
}

} // namespace

Pixel ToPixel(Color color)
{
    return MultipliedByAlpha(uint32_t{color.a} << 24 | color.r << 16 | color.g << 8 | color.b);
}

int32_t NewPictureId()
{
    // Atomic, so that bitmaps made on different threads do not get the same number. Counting
    // starts at 1.
    static std::atomic<int32_t> count;
    return ++count;
}

void Bitmap::SavePng(const std::filesystem::path& file) const
{
    // The format leaves alpha out, so the file has no transparency and shows the bitmap as it
    // would look on black.
    if (IMG_SavePNG(sdl::SurfaceOf(*this, SDL_PIXELFORMAT_XRGB8888).get(), file.c_str()) != 0)
        throw DataError("{}: cannot be written ({})", file.string(), SDL_GetError());
}

Bitmap Bitmap::Cropped(const PixelRect& rect) const
{
    Bitmap part(rect.Width(), rect.Height());
    // The rest stays clear, as it was made. With `rect.left` at -2, column 0 of this bitmap lands
    // in column 2 of the part.
    if (const PixelRect shared = rect.Within(Rect()); !shared.IsEmpty())
        for (int y = shared.top; y < shared.bottom; ++y)
            std::copy_n(Row(y) + shared.left, shared.Width(), part.Row(y - rect.top) + (shared.left - rect.left));
    return part;
}

Bitmap Bitmap::Halved() const
{
    // Rounded up, so an odd last row or column is kept and averaged with itself: width 5 gives 3,
    // and the last of these reads column 4 twice.
    Bitmap half((width + 1) / 2, (height + 1) / 2);
    for (int y = 0; y < half.height; ++y) {
        const Pixel* upper = Row(2 * y);
        const Pixel* lower = Row(std::min(2 * y + 1, height - 1));
        for (int x = 0; x < half.width; ++x) {
            const int next = std::min(2 * x + 1, width - 1);
            half.Row(y)[x] = Average(upper[2 * x], upper[next], lower[2 * x], lower[next]);
        }
    }
    return half;
}

BitmapPtr Finish(Bitmap bitmap)
{
    const auto isOpaque = [](Pixel pixel) { return pixel >> 24 == 0xff; };
    bitmap.opaque = true;
    bitmap.solid.assign(bitmap.height, {});
    for (int y = 0; y < bitmap.height; ++y) {
        const Pixel* row = bitmap.Row(y);
        const Pixel* rowEnd = row + bitmap.width;
        Bitmap::Run& longest = bitmap.solid[y];
        for (const Pixel* end = row; end != rowEnd;) {
            const Pixel* begin = std::find_if(end, rowEnd, isOpaque);
            end = std::find_if_not(begin, rowEnd, isOpaque);
            // Of two runs equally long the first stays. Opaque columns 1 to 2 and 5 to 8 give {5,
            // 9}; a row without opaque pixels keeps {0, 0}.
            if (end - begin > longest.end - longest.begin)
                longest = {int(begin - row), int(end - row)};
        }
        bitmap.opaque &= longest.end - longest.begin == bitmap.width;
    }
    return std::make_shared<const Bitmap>(std::move(bitmap));
}

PictureFile::PictureFile(std::string_view bytes, std::string_view source)
{
    SDL_RWops* file = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
    if (!file)
        throw DataError("{}: the file is empty", source);
    surface = sdl::Owned<SDL_Surface>(IMG_isJPG(file) ? IMG_LoadJPG_RW(file) : IMG_LoadPNG_RW(file));
    SDL_RWclose(file);
    if (!surface)
        throw DataError("{}: not a picture ({})", source, SDL_GetError());
    // Otherwise the blit in `Cut` would blend the picture into the clear part instead of copying
    // its alpha.
    SDL_SetSurfaceBlendMode(surface.get(), SDL_BLENDMODE_NONE);
}

PixelRect PictureFile::Rect() const
{
    return {0, 0, surface->w, surface->h};
}

Bitmap PictureFile::Cut(const PixelRect& rect) const
{
    Bitmap part(rect.Width(), rect.Height());
    // Nearly all pages come in this format, and SDL takes several times as long to convert it.
    if (surface->format->format == SDL_PIXELFORMAT_ABGR8888 && rect.Within(Rect()) == rect) {
        for (int y = 0; y < part.height; ++y) {
            // Counted in bytes, as SDL may pad its rows beyond the width.
            const char* row = static_cast<const char*>(surface->pixels) + (rect.top + y) * surface->pitch;
            std::transform(reinterpret_cast<const uint32_t*>(row) + rect.left,
                           reinterpret_cast<const uint32_t*>(row) + rect.right, part.Row(y),
                           [](uint32_t abgr) { return MultipliedByAlpha(WithRedAndBlueSwapped(abgr)); });
        }
        return part;
    }
    const SDL_Rect from = sdl::RectOf(rect);
    // SDL clips to the surface and shifts the target to match, so what lies beyond the picture
    // stays 0, which multiplying leaves at 0.
    SDL_BlitSurface(surface.get(), &from, sdl::SurfaceOf(part, SDL_PIXELFORMAT_ARGB8888).get(), nullptr);
    for (Pixel& pixel : part.pixels)
        pixel = MultipliedByAlpha(pixel);
    return part;
}

} // namespace engine
