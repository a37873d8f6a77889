/*
 * Does the arithmetic for flat transforms made of two axes and an origin: applying, chaining,
 * inverting and bounding.
 */
#include "engine/ui/transform.h"

#include <algorithm>

namespace ui {

Vector2 Apply(const Transform& transform, const Vector2& point) {
    return transform[0] * point.x + transform[1] * point.y + transform[2];
}

// The result applies `inner` first, then `outer`.
Transform Combine(const Transform& outer, const Transform& inner) {
    return {outer[0] * inner[0].x + outer[1] * inner[0].y, outer[0] * inner[1].x + outer[1] * inner[1].y,
            Apply(outer, inner[2])};
}

Transform Inverse(const Transform& transform) {
    const auto& [x, y] = std::pair(transform[0], transform[1]);
    const float area = x.x * y.y - x.y * y.x;
    // A flattened object has no inverse. This result sends every point far away.
    if (area == 0) return {0, 0, 0, 0, -1e9f, -1e9f};
    Transform inverse{y.y / area, -x.y / area, -y.x / area, x.x / area, 0, 0};
    // Needs the origin still at zero. Doubling with origin 10 becomes halving with origin -5: 3
    // goes to 16 and back to 3.
    inverse[2] = -Apply(inverse, transform[2]);
    return inverse;
}

// For a turned rectangle, the upright box around its corners.
Rect BoundsAround(const Transform& transform, const Rect& rect) {
    Vector2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    for (const Vector2& corner :
         {Vector2{rect.x, rect.y}, {rect.Right(), rect.y}, {rect.x, rect.Bottom()}, {rect.Right(), rect.Bottom()}}) {
        const Vector2 point = Apply(transform, corner);
        low = {std::min(low.x, point.x), std::min(low.y, point.y)};
        high = {std::max(high.x, point.x), std::max(high.y, point.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

}  // namespace ui
