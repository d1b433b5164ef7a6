#pragma once

#include "engine/draw/color.h"

#include <algorithm>
#include <bit>
#include <filesystem>
#include <memory>
#include <vector>

struct SDL_Surface;

namespace engine {

/// 0xAARRGGBB, the colours already multiplied by alpha.
using Pixel = uint32_t;

Pixel ToPixel(Color color);

/// Whole pixels, without the right and the bottom edge. Unlike everywhere else, y points down among pixels.
struct PixelRect {
    int left = 0;
    int top = 0;
    int right = 0;
    int bottom = 0;

    bool operator==(const PixelRect&) const = default;
    int Width() const { return right - left; }
    int Height() const { return bottom - top; }
    bool IsEmpty() const { return left >= right || top >= bottom; }

    PixelRect Within(const PixelRect& other) const
    {
        return {std::max(left, other.left), std::max(top, other.top), std::min(right, other.right),
                std::min(bottom, other.bottom)};
    }

    /// The smallest that holds both.
    PixelRect With(const PixelRect& other) const
    {
        if (IsEmpty() || other.IsEmpty())
            return IsEmpty() ? other : *this;
        return {std::min(left, other.left), std::min(top, other.top), std::max(right, other.right),
                std::max(bottom, other.bottom)};
    }
};

/// A number that nothing else in this run of the program has: what caches know a picture by.
int32_t NewPictureId();

/// Pixels in memory, clear when new.
struct Bitmap {
    Bitmap() = default;
    Bitmap(int width, int height) : width(width), height(height), pixels(size_t(width) * height) {}

    void SavePng(const std::filesystem::path& file) const;

    PixelRect Rect() const { return {0, 0, width, height}; }
    Pixel* Row(int y) { return pixels.data() + size_t(y) * width; }
    const Pixel* Row(int y) const { return pixels.data() + size_t(y) * width; }
    Color At(int x, int y) const { return Color::Rgba(std::rotl(Row(y)[x], 8)); }

    /// Clear where the rectangle reaches beyond the bitmap.
    Bitmap Cropped(const PixelRect& rect) const;
    Bitmap Halved() const;

    int width = 0;
    int height = 0;
    std::vector<Pixel> pixels;
    int left = 0; ///< With `top`, where its corner lies from the point at which it is drawn.
    int top = 0;
    int32_t id = NewPictureId();

    struct Run {
        int begin = 0;
        int end = 0;
    };
    /// Once it is finished: for each row the longest run of opaque pixels, which need no blending.
    std::vector<Run> solid;
    bool opaque = false;
};

using BitmapPtr = std::shared_ptr<const Bitmap>;

/// Makes it ready to be stamped.
BitmapPtr Finish(Bitmap bitmap);

/// A decoded PNG or JPEG file.
class PictureFile {
public:
    /// Throws a `DataError` that begins with `source`.
    PictureFile(std::string_view bytes, std::string_view source);

    PixelRect Rect() const;
    /// Clear where the rectangle reaches beyond the picture.
    Bitmap Cut(const PixelRect& rect) const;

private:
    std::shared_ptr<SDL_Surface> surface;
};

} // namespace engine
