// Converts positions between the coordinates of objects.
#pragma once

#include "engine/rect.h"

namespace ui {

using Transform = glm::mat3x2;  // columns: x axis, y axis, origin

inline constexpr Transform kSamePlace{1, 0, 0, 1, 0, 0};

Vector2 Apply(const Transform& transform, const Vector2& point);
Transform Combine(const Transform& outer, const Transform& inner);
Transform Inverse(const Transform& transform);
Rect BoundsAround(const Transform& transform, const Rect& rect);

}  // namespace ui
