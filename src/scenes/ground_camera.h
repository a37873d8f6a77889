// What the cameras share that the player drags over the plane y = 0.
#pragma once

#include "engine/math.h"

class Camera;

// The share of the way that is gone in this time; all of it for a damping below 0.
inline float Dampen(float damping, float seconds) { return damping < 0 ? 1 : 1 - std::exp(-damping * seconds); }

template <class T>
T Lerp(const T& from, const T& to, float share) {
    return from + (to - from) * share;
}

Vector3 GroundMoveUnderFinger(const Camera& camera, const Vector2& from, const Vector2& to);  // none above the horizon
Vector3 GroundInView(const Vector3& eye, const Vector3& forward);  // the eye itself when it does not look down
bool IsInView(const Camera& camera, const Vector2& screenPoint);
