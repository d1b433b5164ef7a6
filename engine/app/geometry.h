#pragma once

#include "engine/record/record.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {

/// A point, size or direction. Everywhere in the engine y points up.
struct Vec2 {
    float x = 0;
    float y = 0;
    FIELDS(x, y)

    bool operator==(const Vec2&) const = default;
    constexpr Vec2 operator-() const { return {-x, -y}; }
    constexpr Vec2 operator+(Vec2 other) const { return {x + other.x, y + other.y}; }
    constexpr Vec2 operator-(Vec2 other) const { return {x - other.x, y - other.y}; }
    constexpr Vec2 operator*(Vec2 other) const { return {x * other.x, y * other.y}; }
    constexpr Vec2 operator*(float factor) const { return {x * factor, y * factor}; }
    constexpr Vec2 operator/(float divisor) const { return {x / divisor, y / divisor}; }
    constexpr Vec2& operator+=(Vec2 other) { return *this = *this + other; }
    constexpr Vec2& operator-=(Vec2 other) { return *this = *this - other; }

    constexpr float SquaredLength() const { return x * x + y * y; }
    float Length() const { return std::sqrt(SquaredLength()); }
    Vec2 Normalized() const { return SquaredLength() > 0 ? *this / Length() : Vec2{}; }
};

constexpr float Dot(Vec2 a, Vec2 b)
{
    return a.x * b.x + a.y * b.y;
}

/// Positive when `b` turns left from `a`.
constexpr float Cross(Vec2 a, Vec2 b)
{
    return a.x * b.y - a.y * b.x;
}

inline float Distance(Vec2 a, Vec2 b)
{
    return (b - a).Length();
}

constexpr Vec2 Lerp(Vec2 from, Vec2 to, float share)
{
    return from + (to - from) * share;
}

inline Vec2 MoveTowards(Vec2 from, Vec2 to, float mostDistance)
{
    const float distance = Distance(from, to);
    return distance <= mostDistance ? to : Lerp(from, to, mostDistance / distance);
}

constexpr float Radians(float degrees)
{
    return degrees * std::numbers::pi_v<float> / 180;
}

/// An upright rectangle, from its lower left to its upper right corner.
struct Box {
    Vec2 min;
    Vec2 max;
    FIELDS(min, max)

    static constexpr Box Around(Vec2 center, Vec2 size) { return {center - size / 2, center + size / 2}; }

    bool operator==(const Box&) const = default;
    constexpr Vec2 Size() const { return max - min; }
    constexpr Vec2 Center() const { return (min + max) / 2; }
    constexpr bool Contains(Vec2 p) const { return p.x >= min.x && p.x <= max.x && p.y >= min.y && p.y <= max.y; }
    constexpr bool Overlaps(const Box& other) const
    {
        return min.x <= other.max.x && other.min.x <= max.x && min.y <= other.max.y && other.min.y <= max.y;
    }
    constexpr Vec2 Nearest(Vec2 p) const { return {std::clamp(p.x, min.x, max.x), std::clamp(p.y, min.y, max.y)}; }
};

/// How far something keeps from each edge of a box.
struct Insets {
    float left = 0;
    float bottom = 0;
    float right = 0;
    float top = 0;
    FIELDS(left, bottom, right, top)

    bool operator==(const Insets&) const = default;
};

/// Takes points from one space to another; `outer * inner` applies `inner` first.
struct Affine {
    Vec2 xAxis{1, 0};
    Vec2 yAxis{0, 1};
    Vec2 origin;

    /// Scales, then turns counter-clockwise, then moves.
    static Affine Of(Vec2 position, float degrees = 0, Vec2 scale = {1, 1})
    {
        if (degrees == 0)
            return {{scale.x, 0}, {0, scale.y}, position};
        const Vec2 turn{std::cos(Radians(degrees)), std::sin(Radians(degrees))};
        return {turn * scale.x, Vec2{-turn.y, turn.x} * scale.y, position};
    }

    bool operator==(const Affine&) const = default;
    constexpr Vec2 Direction(Vec2 v) const { return xAxis * v.x + yAxis * v.y; }
    constexpr Vec2 operator*(Vec2 point) const { return Direction(point) + origin; }
    constexpr Affine operator*(const Affine& inner) const
    {
        return {Direction(inner.xAxis), Direction(inner.yAxis), *this * inner.origin};
    }

    /// The smallest upright box around the transformed one.
    Box operator*(const Box& box) const
    {
        const Vec2 size = box.Size();
        return Box::Around(*this * box.Center(), {std::abs(xAxis.x) * size.x + std::abs(yAxis.x) * size.y,
                                                  std::abs(xAxis.y) * size.x + std::abs(yAxis.y) * size.y});
    }

    /// A transform that flattens everything has no inverse; it gives one that leads to the origin.
    constexpr Affine Inverse() const
    {
        const float determinant = Cross(xAxis, yAxis);
        if (determinant == 0)
            return {{}, {}, {}};
        const Affine linear{Vec2{yAxis.y, -xAxis.y} / determinant, Vec2{-yAxis.x, xAxis.x} / determinant, {}};
        return {linear.xAxis, linear.yAxis, -linear.Direction(origin)};
    }
};

} // namespace engine
