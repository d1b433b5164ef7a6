#pragma once

#include "engine/app/geometry.h"

#include <pcg_random.hpp>

namespace engine {

/// A repeatable stream of random numbers. Every answer takes exactly one number from it, a point two.
class Random {
public:
    /// Streams of the same seed have nothing in common.
    explicit Random(uint64_t seed, uint64_t stream = 0) : generator(seed, stream) {}

    uint32_t Next() { return generator(); }

    /// Never `end`, unless the range is empty.
    int Range(int first, int end)
    {
        const uint64_t count = std::max<int64_t>(int64_t{end} - first, 0);
        return static_cast<int>(first + static_cast<int64_t>(Next() * count >> 32));
    }

    /// Both ends can come.
    float Range(float low, float high) { return std::lerp(low, high, static_cast<float>(Next()) / 0x1p32f); }

    Vec2 PointIn(const Box& box) { return {Range(box.min.x, box.max.x), Range(box.min.y, box.max.y)}; }

    Vec2 PointInCircle(float radius)
    {
        const float distance = radius * std::sqrt(Range(0.0f, 1.0f));
        return Affine::Of({}, Range(0.0f, 360.0f)).xAxis * distance;
    }

private:
    pcg32 generator;
};

} // namespace engine
