#pragma once

#include "engine/draw/frame.h"
#include "engine/draw/sprite.h"
#include "engine/scene/layer.h"

#include <filesystem>

namespace engine {

constexpr float CanvasHeight = 1080;
/// Layouts need this much. A window of a narrower shape gets black bars above and below.
constexpr float LeastCanvasWidth = 1920;

/// The layers that are shown; without a list, all are.
using LayerMask = std::optional<std::vector<Layer>>;

inline bool Includes(const LayerMask& mask, Layer layer)
{
    return !mask || std::ranges::find(*mask, layer) != mask->end();
}

/// What one World knows of the picture it is shown in.
class Screen {
public:
    /// In canvas units around the origin: always `CanvasHeight` high, and as wide as the window's shape asks for.
    Box Area() const;
    /// The part of it that no notch or round corner covers.
    Box SafeArea() const;

    /// The window's pixels that show the picture.
    PixelRect InWindow() const;
    /// So many lines of pixels are drawn.
    int Lines() const;
    Affine CanvasToWindow() const;
    /// So many canvas units are a centimetre on the glass.
    float UnitsPerCentimetre() const;

    /// All that the World shows now.
    Frame Compose() const;
    /// Draws the World as it is now, with or without a window.
    Bitmap TakePicture() const;
    /// The same into a PNG file. Throws a `DataError` if that cannot be written.
    void SavePicture(const std::filesystem::path& file) const;

    LayerMask layers;             ///< Of the canvases on the screen; cameras have their own.
    std::optional<int> mostLines; ///< A graphics preset: a higher window shows a picture of this height, enlarged.
    float leastCanvasWidth = LeastCanvasWidth; ///< A scene for upright screens sets 0, and fills every window.

    // Whoever shows the World tells these.
    int windowWidth = 1920;
    int windowHeight = 1080;
    float dpi = 96;
};

} // namespace engine
