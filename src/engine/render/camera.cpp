/*
 * Keeps the list of enabled cameras and converts between world space and screen pixels. The view
 * matrix comes from the owner's place and the projection from the lens settings and target size,
 * unless an override is set. WorldToScreen and ScreenToWorld apply these matrices in opposite
 * directions, and rays and view corners are built on ScreenToWorld. All of it is calculated on
 * each call, so changed settings take effect at once.
 */
#include "engine/render/camera.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/matrix_transform.hpp>

#include "base/gathered.h"
#include "engine/scene/prefab.h"
#include "engine/screen.h"

namespace {
// These are plain pointers that own nothing; OnDisable has to remove a camera before it is
// destroyed.
struct Cameras : Singleton<Cameras> {
    std::vector<Camera*> all;
};
}  // namespace

const std::vector<Camera*>& Camera::All() { return Cameras::Instance().all; }

// If several cameras have the tag, the one enabled first wins.
Camera* Camera::Main() {
    const auto& all = All();
    const auto found =
        std::find_if(all.begin(), all.end(), [](const Camera* camera) { return camera->Owner().tag == "MainCamera"; });
    return found == all.end() ? nullptr : *found;
}

void Camera::OnEnable() { Cameras::Instance().all.push_back(this); }

void Camera::OnDisable() { std::erase(Cameras::Instance().all, this); }

Vector2 Camera::TargetSize() const {
    const Vector2 whole = target ? Vector2(target->Width(), target->Height())
                                 : Vector2(Screen::Instance().width, Screen::Instance().height);
    return whole * Vector2(viewport.z, viewport.w);
}

float Camera::Aspect() const {
    const Vector2 size = TargetSize();
    // The lower limit prevents a division by zero for a target without height.
    return size.x / std::max(1.0f, size.y);
}

float Camera::FieldOfViewOnScreen() const {
    // Designed for 1.6 but shown at 0.8, the factor is 2, and 60 degrees become about 98. A
    // composedAspect of 0 gives factor 0 and leaves the angle alone.
    const float factor = composedAspect / Aspect();
    return factor > 1 ? glm::degrees(2 * std::atan(std::tan(glm::radians(fieldOfView) / 2) * factor)) : fieldOfView;
}

Matrix Camera::ViewMatrix() const {
    if (mView) return *mView;
    // The inverse of turning and then moving is moving back first and then turning back. The
    // owner's scale plays no part.
    const Matrix turned = glm::mat4_cast(glm::inverse(Owner().Rotation()));
    return glm::translate(turned, -Owner().Position());
}

Matrix Camera::ProjectionMatrix() const {
    if (mProjection) return *mProjection;
    if (!isOrthographic)
        return glm::perspectiveLH_NO(glm::radians(FieldOfViewOnScreen()), Aspect(), nearPlane, farPlane);
    const float width = orthographicSize * Aspect();
    return glm::orthoLH_NO(-width, width, -orthographicSize, orthographicSize, nearPlane, farPlane);
}

Matrix Camera::ObliqueProjection(const Vector4& plane) const {
    Matrix projection = ProjectionMatrix();
    // The view-space far corner on the side the plane faces. Scaling the plane by it makes the new
    // far plane pass through this corner, which preserves as much depth range as possible.
    const Vector4 corner = glm::inverse(projection) * Vector4(glm::sign(plane.x), glm::sign(plane.y), 1, 1);
    const Vector4 scaled = plane * (2 / glm::dot(plane, corner));
    // The near plane is the sum of the matrix's third and fourth rows, so the third becomes the
    // wanted plane minus the fourth.
    for (int column = 0; column < 4; ++column) projection[column][2] = scaled[column] - projection[column][3];
    return projection;
}

void Camera::CopyFrom(const Camera& other) {
    CopyFields(other, *this);
    mView = other.mView;
    mProjection = other.mProjection;
    Owner().SetPosition(other.Owner().Position());
    Owner().SetRotation(other.Owner().Rotation());
}

Vector3 Camera::WorldToScreen(const Vector3& point) const {
    const Vector4 seen = ViewMatrix() * Vector4(point, 1), clip = ProjectionMatrix() * seen;
    // Points level with the camera have a w near 0, and the substitute keeps the result finite.
    const Vector2 share = Vector2(clip) / (std::abs(clip.w) > 1e-6f ? clip.w : 1e-6f) * 0.5f + 0.5f;
    // TargetSize covers only the viewport, so its offset is added in viewport units. For the right
    // half of a 1000 pixel target, the middle is (0.5 + 1) * 500 = 750.
    return {(share + Vector2(viewport.x, viewport.y) / Vector2(viewport.z, viewport.w)) * TargetSize(), seen.z};
}

Vector3 Camera::ScreenToWorld(const Vector3& point) const {
    const Vector2 share =
        Vector2(point) / TargetSize() - Vector2(viewport.x, viewport.y) / Vector2(viewport.z, viewport.w);
    const Matrix projection = ProjectionMatrix();
    // Projecting a point at the wanted distance gives the clip depth and w that belong to it. This
    // works for perspective and orthographic views alike.
    const Vector4 depth = projection * Vector4(0, 0, point.z, 1);
    const Vector4 clip((share * 2.0f - 1.0f) * depth.w, depth.z, depth.w);
    const Vector4 world = glm::inverse(projection * ViewMatrix()) * clip;
    return Vector3(world) / world.w;
}

Ray Camera::ScreenToRay(const Vector2& point) const {
    // The ray starts on the near plane, not at the camera's position.
    const Vector3 start = ScreenToWorld({point, nearPlane}), end = ScreenToWorld({point, farPlane});
    return {start, Normalized(end - start)};
}

std::array<Vector3, 4> Camera::ViewCornersAt(float distance) const {
    const Vector2 size = TargetSize(), first = Vector2(viewport.x, viewport.y) / Vector2(viewport.z, viewport.w);
    const auto at = [&](float x, float y) { return ScreenToWorld({(first + Vector2(x, y)) * size, distance}); };
    return {at(0, 0), at(0, 1), at(1, 1), at(1, 0)};
}

GATHERED(TextTypes& types) { types.AddComponent<Camera>("Camera"); }
