// Vector operations for cameras. They round differently from glm's, and clamp never returns NaN.
#pragma once

#include <cmath>

#include "engine/math.h"

namespace BurstCompileMath {

inline Vector3 lerp(const Vector3& x, const Vector3& y, float s) { return x + (y - x) * s; }
inline float lerp(float x, float y, float s) { return (y - x) * s + x; }
inline float lengthsq(const Vector3& x) { return glm::dot(x, x); }
inline Vector3 normalize(const Vector3& x) { return x * (1 / std::sqrt(lengthsq(x))); }  // x must not be zero
inline float clamp(float x, float a, float b) { return std::fmax(std::fmin(x, b), a); }
inline float radians(float x) { return x * 0.017453292f; }
inline Vector3 add(const Vector3& a, const Vector3& b) { return a + b; }
inline Vector3 sub(const Vector3& a, const Vector3& b) { return a - b; }
inline bool equals(const Vector3& a, const Vector3& b) { return a == b; }
inline bool equals(const glm::ivec2& a, const glm::ivec2& b) { return a == b; }

inline Vector3 mul(const Quaternion& q, const Vector3& v) {
    const Vector3 axis(q.x, q.y, q.z), t = 2.0f * glm::cross(axis, v);
    return v + q.w * t + glm::cross(axis, t);
}

}  // namespace BurstCompileMath
