/*
 * Turns finger movement on the screen into movement of the ground plane, by intersecting the view
 * rays with y = 0. While fingers are down, Move returns the drag itself; LetGo turns the last drag
 * into a glide, which later Move calls add and damp until Touch stops it.
 */
#include "scenes/ground_camera.h"

#include "engine/frame.h"
#include "engine/render/camera.h"

namespace {

Vector3 GroundMoveUnderFinger(const Camera& camera, const Vector2& from, const Vector2& to) {
    const Ray start = camera.ScreenToRay(from), end = camera.ScreenToRay(to);
    if (std::max(start.direction.y, end.direction.y) > -1e-4f) return Vector3(0);  // the finger is above the horizon
    return GroundInView(end.origin, end.direction) - GroundInView(start.origin, start.direction);
}

}  // namespace

void GroundDrag::LetGo(const Camera& camera, const Finger& finger, float sensitivity) {
    constexpr float kUsualFrame = 1 / 60.0f;  // seconds; makes the glide independent of the last frame's length
    mGlide = {};
    // The count comes from the last Move, so lifting one of two fingers starts no glide. A zero
    // frame time would divide by zero below.
    if (mFingerCount > 1 || Frame::Instance().deltaTime == 0) return;
    // A drag of 2 units in a frame of 1/30 s counts as 1, the same as at 60 frames per second.
    mGlide = GroundMoveUnderFinger(camera, finger.lastPosition, finger.position) * sensitivity *
             (kUsualFrame / Frame::Instance().deltaTime);
}

Vector3 GroundDrag::Move(const Camera& camera, const std::vector<Finger>& fingers, float damping, float speed,
                         float seconds) {
    mFingerCount = fingers.size();
    Vector3 moved(0);
    if (!fingers.empty()) moved = GroundMoveUnderFinger(camera, Fingers::LastCenter(fingers), Fingers::Center(fingers));
    if (mGlide == Vector3(0)) return moved;
    mGlide = Lerp(mGlide, Vector3(0), Dampen(damping, seconds));
    return moved + mGlide * speed * seconds;
}

Vector3 GroundInView(const Vector3& eye, const Vector3& forward) {
    // From a height of 10 with forward.y = -0.5, the ray runs 20 units to reach y = 0.
    return forward.y > -1e-4f ? eye : eye - forward * (eye.y / forward.y);
}

bool IsInView(const Camera& camera, const Vector2& screenPoint) {
    const Vector2 size = camera.TargetSize();
    return screenPoint.x >= 0 && screenPoint.y >= 0 && screenPoint.x <= size.x && screenPoint.y <= size.y;
}
