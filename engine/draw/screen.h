#pragma once

#include "engine/app/geometry.h"
#include "engine/scene/layer.h"

#include <filesystem>

namespace engine {

constexpr float CanvasHeight = 1080;

/// What one World knows of the picture it is shown in.
class Screen {
public:
    /// In canvas units around the origin: always `CanvasHeight` high, and as wide as the window's shape asks for.
    Box Area() const;
    /// The part of it that no notch or round corner covers.
    Box SafeArea() const;

    /// Draws the World as it is now into a PNG file, with or without a window.
    void SavePicture(const std::filesystem::path& file);
};

} // namespace engine
