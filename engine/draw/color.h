#pragma once

#include <cstdint>
#include <optional>
#include <string>

namespace engine {

/// White unless said otherwise. Files write it as "#rrggbb" or "#rrggbbaa".
struct Color {
    uint8_t r = 255;
    uint8_t g = 255;
    uint8_t b = 255;
    uint8_t a = 255;

    static constexpr Color Rgb(uint32_t rgb) { return Rgba(rgb << 8 | 0xff); }
    static constexpr Color Rgba(uint32_t rgba)
    {
        return {uint8_t(rgba >> 24), uint8_t(rgba >> 16), uint8_t(rgba >> 8), uint8_t(rgba)};
    }

    static std::optional<Color> Parse(std::string_view text);
    std::string ToString() const;

    bool operator==(const Color&) const = default;
    Color operator*(Color tint) const;
    /// With its alpha multiplied by `opacity`.
    Color Faded(float opacity) const;
};

Color Lerp(Color from, Color to, float share);

constexpr Color White{};
constexpr Color Black = Color::Rgb(0);
constexpr Color Clear = Color::Rgba(0);

} // namespace engine
