// Helpers for cameras that the player drags over the plane y = 0.
#pragma once

#include <algorithm>

#include "engine/fingers.h"
#include "engine/math.h"

class Camera;

// Returns the fraction of the distance to a target that a damped movement covers in this time. Without damping
// (negative), returns 1.
inline float Dampen(float damping, float seconds) { return damping < 0 ? 1 : 1 - std::exp(-damping * seconds); }

template <class T>
T Lerp(const T& from, const T& to, float share) {
    return from + (to - from) * share;
}

// Drags the ground below a camera with the fingers, and lets it glide after a swipe.
class GroundDrag {
public:
    void Touch() { mGlide = {}; }
    void LetGo(const Camera& camera, const Finger& finger, float sensitivity);
    // Returns the movement of the ground during the last `seconds`.
    Vector3 Move(const Camera& camera, const std::vector<Finger>& fingers, float damping, float speed, float seconds);

private:
    Vector3 mGlide{0};
    size_t mFingerCount = 0;
};

// Returns how far the camera is zoomed in, from 0 to 1.
inline float ZoomOf(float fov, const Vector2& range) {
    return range.y > range.x ? std::clamp((range.y - fov) / (range.y - range.x), 0.0f, 1.0f) : 0;
}
inline float FovAfterPinch(float fov, const std::vector<Finger>& fingers, float speed, float seconds) {
    return fov + (Fingers::PinchRatio(fingers) - 1) * 100 * speed * seconds;
}

Vector3 GroundInView(const Vector3& eye, const Vector3& forward);  // returns the eye itself if it doesn't look down
bool IsInView(const Camera& camera, const Vector2& screenPoint);
