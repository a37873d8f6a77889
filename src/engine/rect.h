// A rectangle with y down from the top left.
#pragma once

#include <algorithm>

#include "engine/math.h"

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    float Right() const { return x + width; }
    float Bottom() const { return y + height; }
    Vector2 End() const { return {Right(), Bottom()}; }
    Vector2 Center() const { return {x + width / 2, y + height / 2}; }
    // Negative sizes count as empty too.
    bool IsEmpty() const { return width <= 0 || height <= 0; }
    // Excludes the right and bottom edges.
    bool Contains(const Vector2& point) const {
        return point.x >= x && point.y >= y && point.x < Right() && point.y < Bottom();
    }
    // Without an overlap, the width or height is 0, so IsEmpty holds for the result. For x ranges
    // 0 to 10 and 15 to 20, left is 15 and the width is max(0, 10 - 15) = 0.
    Rect Intersection(const Rect& other) const {
        const float left = std::max(x, other.x), top = std::max(y, other.y);
        return {left, top, std::max(0.0f, std::min(Right(), other.Right()) - left),
                std::max(0.0f, std::min(Bottom(), other.Bottom()) - top)};
    }
    bool operator==(const Rect&) const = default;
};
