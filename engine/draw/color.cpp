/*
 * Reads colours from text, writes them back, multiplies them and blends them, each result rounded
 * channel by channel.
 */
#include "engine/draw/color.h"

#include "engine/base/numbers.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

Color Combine(Color x, Color y, auto channel)
{
    return {channel(x.r, y.r), channel(x.g, y.g), channel(x.b, y.b), channel(x.a, y.a)};
}

} // namespace

std::optional<Color> Color::Parse(std::string_view text)
{
    uint32_t digits = 0;
    if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9) || !ReadNumber(text.substr(1), digits, 16))
        return std::nullopt;
    return text.size() == 7 ? Rgb(digits) : Rgba(digits);
}

std::string Color::ToString() const
{
    return fmt::format("#{:02x}{:02x}{:02x}", r, g, b) + (a == 255 ? "" : fmt::format("{:02x}", a));
}

Color Color::operator*(Color tint) const
{
    // The added 127 makes the division round to the nearest: 255 leaves a channel unchanged, and
    // 128 by 128 gives 16511 / 255 = 64.
    return Combine(*this, tint, [](int x, int y) { return static_cast<uint8_t>((x * y + 127) / 255); });
}

Color Color::Faded(float opacity) const
{
    return Lerp({r, g, b, 0}, *this, opacity);
}

Color Lerp(Color from, Color to, float share)
{
    // A share that is not a number fails the comparison and counts as 0, so lround never gets it.
    share = share > 0 ? std::min(share, 1.0f) : 0;
    return Combine(from, to, [=](float x, float y) { return static_cast<uint8_t>(std::lround(x + (y - x) * share)); });
}

} // namespace engine
