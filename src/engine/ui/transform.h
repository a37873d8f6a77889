// How one object's units lie in another's space: scaled, turned, moved.
#pragma once

#include "engine/rect.h"

namespace ui {

using Transform = glm::mat3x2;  // x axis, y axis, origin

inline constexpr Transform kSamePlace{1, 0, 0, 1, 0, 0};

Vector2 Apply(const Transform& transform, const Vector2& point);
Transform Combine(const Transform& outer, const Transform& inner);
Transform Inverse(const Transform& transform);  // of something scaled to nothing: all points lie far away
Rect BoundsAround(const Transform& transform, const Rect& rect);  // upright, around the turned rectangle

}  // namespace ui
