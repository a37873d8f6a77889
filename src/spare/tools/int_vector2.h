#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <string>

#include "engine/math.h"

struct IntVector2 {
    int32_t x = 0, y = 0;

    constexpr IntVector2() = default;
    constexpr IntVector2(int32_t both) : x(both), y(both) {}
    constexpr IntVector2(int32_t x, int32_t y) : x(x), y(y) {}
    explicit IntVector2(const Vector2& vector) : x(static_cast<int32_t>(vector.x)), y(static_cast<int32_t>(vector.y)) {}

    friend constexpr bool operator==(IntVector2, IntVector2) = default;
    friend constexpr IntVector2 operator+(IntVector2 a, IntVector2 b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr IntVector2 operator-(IntVector2 a, IntVector2 b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr IntVector2 operator*(IntVector2 a, IntVector2 b) { return {a.x * b.x, a.y * b.y}; }
    friend constexpr IntVector2 operator/(IntVector2 a, IntVector2 b) { return {Divide(a.x, b.x), Divide(a.y, b.y)}; }
    constexpr IntVector2 operator-() const { return {-x, -y}; }

    // Returns one step along an axis, or (0, 0) for a diagonal vector.
    constexpr IntVector2 Normalize() const {
        if ((x == 0) == (y == 0)) return {};
        return {(x > 0) - (x < 0), (y > 0) - (y < 0)};
    }

    int32_t IntLength() const { return static_cast<int32_t>(std::sqrt(static_cast<float>(x * x + y * y))); }

    std::string ToString() const { return "IntVector2(" + std::to_string(x) + ", " + std::to_string(y) + ")"; }

private:
    // Avoids crashes: x / 0 gives 0, and the lowest number / -1 gives itself.
    static constexpr int32_t Divide(int32_t a, int32_t b) { return b == 0 ? 0 : b == -1 ? -a : a / b; }
};

// The upper bounds are exclusive.
struct IntRect {
    int32_t xMin = 0, xMax = 0, yMin = 0, yMax = 0;

    static constexpr IntRect FromSize(int32_t xMin, int32_t yMin, int32_t width, int32_t height) {
        return {xMin, xMin + width, yMin, yMin + height};
    }

    constexpr int32_t Width() const { return xMax - xMin; }
    constexpr int32_t Height() const { return yMax - yMin; }
    constexpr IntVector2 Center() const { return {(xMin + xMax) / 2, (yMin + yMax) / 2}; }
    constexpr bool Contains(IntVector2 point) const {
        return xMin <= point.x && point.x < xMax && yMin <= point.y && point.y < yMax;
    }
    constexpr IntRect ExpandTo(IntVector2 point) const {
        return {std::min(xMin, point.x), std::max(xMax, point.x + 1), std::min(yMin, point.y),
                std::max(yMax, point.y + 1)};
    }
    constexpr bool operator==(const IntRect&) const = default;
};
