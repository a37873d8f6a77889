#include "scenes/ground_camera.h"

#include "engine/render/camera.h"

Vector3 GroundInView(const Vector3& eye, const Vector3& forward) {
    return forward.y > -1e-4f ? eye : eye - forward * (eye.y / forward.y);
}

Vector3 GroundMoveUnderFinger(const Camera& camera, const Vector2& from, const Vector2& to) {
    const Ray start = camera.ScreenToRay(from), end = camera.ScreenToRay(to);
    if (std::max(start.direction.y, end.direction.y) > -1e-4f) return Vector3(0);
    return GroundInView(end.origin, end.direction) - GroundInView(start.origin, start.direction);
}

bool IsInView(const Camera& camera, const Vector2& screenPoint) {
    const Vector2 size = camera.TargetSize();
    return screenPoint.x >= 0 && screenPoint.y >= 0 && screenPoint.x <= size.x && screenPoint.y <= size.y;
}
