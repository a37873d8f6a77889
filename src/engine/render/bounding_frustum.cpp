/*
 * Builds the corners and inward-facing planes of a view volume, then tests boxes and spheres
 * against them. The Update overloads take a camera, a placement or a view-projection matrix, and
 * all of them store planes through SetPlane, which keeps the absolute normals in step. The box,
 * sphere and culling queries end in Test, which compares a shape's centre and its reach along each
 * normal with the six planes. Queries use whatever the last Update stored, so a moved camera needs
 * another Update first.
 */
#include "engine/render/bounding_frustum.h"

#include <algorithm>
#include <stdexcept>

#include "engine/render/camera.h"

namespace {

// The order matters: corners 0 to 3 are far and 4 to 7 near, both in this sequence, and kSides in
// SetPlanes relies on it.
constexpr Vector2 kCornerSigns[] = {{-1, -1}, {-1, 1}, {1, 1}, {1, -1}};

// The distance is chosen so that the point itself gives 0. Normal (0, 0, 2) through a point with z
// = 3 becomes unit normal (0, 0, 1) and distance -3.
Plane PlaneAt(const Vector3& normal, const Vector3& point) {
    const Vector3 unit = Normalized(normal);
    return {unit, -glm::dot(unit, point)};
}

// Half the width and height of the view at a distance, with the vertical angle in degrees. An
// angle of 90, aspect 2 and distance 10 give t = 1 and a result of (20, 10).
Vector2 HalfViewAt(float distance, float fov, float aspect) {
    const float t = std::tan(fov * 0.5f * 0.017453292f);
    return Vector2(t * aspect, t) * distance;
}

template <class T, size_t Count>
void CopyOut(const std::array<T, Count>& from, std::span<T> to) {
    if (to.size() < Count) throw std::logic_error("Destination array is null or too small");
    std::ranges::copy(from, to.begin());
}

}  // namespace

void BoundingFrustum::Update(const Camera& camera) { Update(camera, camera.farPlane); }

void BoundingFrustum::Update(const Camera& camera, float farClipPlane) {
    Position = camera.Owner().Position();
    const Quaternion orientation = camera.Owner().Rotation();
    const auto halfSize = [&](float distance) {
        // An orthographic view has the same size at every distance, so the distance is ignored
        // there.
        return camera.isOrthographic ? Vector2(camera.Aspect(), 1) * camera.orthographicSize
                                     : HalfViewAt(distance, camera.FieldOfViewOnScreen(), camera.Aspect());
    };
    // SetCorners reads Position, and SetPlanes derives the side planes from the corners, so this
    // order must stay. Only the far plane follows farClipPlane; the side planes are the same for
    // any far distance.
    SetCorners(orientation, camera.farPlane, halfSize(camera.farPlane), 0);
    SetCorners(orientation, camera.nearPlane, halfSize(camera.nearPlane), 4);
    SetPlanes(orientation * kForward, camera.nearPlane, farClipPlane);
}

void BoundingFrustum::Update(const Vector3& position, const Quaternion& orientation, float fov, float nearClipPlane,
                             float farClipPlane, float aspect) {
    Position = position;
    SetCorners(orientation, farClipPlane, HalfViewAt(farClipPlane, fov, aspect), 0);
    SetCorners(orientation, nearClipPlane, HalfViewAt(nearClipPlane, fov, aspect), 4);
    SetPlanes(orientation * kForward, nearClipPlane, farClipPlane);
}

void BoundingFrustum::Update(const Matrix& viewProjection) {
    const Matrix rows = glm::transpose(viewProjection), toWorld = glm::inverse(viewProjection);
    for (int i = 0; i < PlaneCount; ++i) {
        // A point is inside if -w <= x <= w in clip space, and likewise for y and z. Even planes
        // are the lower limits, such as w + x >= 0 for the left one, and odd planes are the upper
        // limits, w - x >= 0.
        const Vector4 plane = i % 2 == 0 ? rows[3] + rows[i / 2] : rows[3] - rows[i / 2];
        // Dividing by the normal's length turns plane values into world distances; the lower limit
        // prevents a division by zero.
        const float length = std::max(glm::length(Vector3(plane)), 1e-20f);
        SetPlane(i, {Vector3(plane) / length, plane.w / length});
    }
    for (int i = 0; i < CornerCount; ++i) {
        // Clip-space depth is 1 at the far plane and -1 at the near plane; the division by w below
        // undoes the perspective.
        const Vector4 corner = toWorld * Vector4(kCornerSigns[i % 4], i < 4 ? 1 : -1, 1);
        mCorners[i] = Vector3(corner) / corner.w;
    }
}

void BoundingFrustum::SetCorners(const Quaternion& orientation, float distance, const Vector2& halfSize, int first) {
    for (int i = 0; i < 4; ++i)
        mCorners[first + i] = Position + orientation * Vector3(kCornerSigns[i] * halfSize, distance);
}

void BoundingFrustum::SetPlanes(const Vector3& forward, float nearClipPlane, float farClipPlane) {
    // Three corners for each of the left, right, bottom and top sides, in a winding that makes the
    // cross product point inwards. Swapping two of them would turn the plane round.
    constexpr int kSides[4][3] = {{4, 1, 0}, {6, 3, 2}, {7, 0, 3}, {5, 2, 1}};
    for (int i = 0; i < 4; ++i) {
        const Vector3 a = mCorners[kSides[i][0]], b = mCorners[kSides[i][1]], c = mCorners[kSides[i][2]];
        SetPlane(i, PlaneAt(glm::cross(b - a, c - a), a));
    }
    SetPlane(4, PlaneAt(forward, Position + forward * nearClipPlane));
    SetPlane(5, PlaneAt(-forward, Position + forward * farClipPlane));
}

void BoundingFrustum::SetPlane(int index, const Plane& plane) {
    mPlanes[index] = plane;
    mAbsNormals[index] = glm::abs(plane.normal);
}

// The reach is how far the shape extends from its centre along a plane's normal. Being wholly
// behind one plane settles the result, but a crossing does not, because a later plane may still
// exclude the shape. A shape beyond an edge of the frustum can be behind no single plane and then
// counts as crossing.
template <class Reach>
BoundingFrustum::Intersection BoundingFrustum::Test(const Vector3& center, float padding, Reach reachTowards) const {
    Intersection result = Inside;
    for (int i = 0; i < PlaneCount; ++i) {
        const float reach = reachTowards(i), height = glm::dot(center, mPlanes[i].normal);
        if (height + reach < -mPlanes[i].distance - padding) return Outside;
        if (height - reach <= -mPlanes[i].distance) result = Crossing;
    }
    return result;
}

BoundingFrustum::Intersection BoundingFrustum::GetBoxIntersection(const Bounds& box, float frustumPadding) const {
    const Vector3 extents = box.Extents();
    // The corner of a box that lies furthest along a normal is reached by adding up the extents
    // times the absolute normal components.
    return Test(box.Center(), frustumPadding, [&](int i) { return glm::dot(extents, mAbsNormals[i]); });
}

BoundingFrustum::Intersection BoundingFrustum::GetOrientedBoxIntersection(const Bounds& box, const Vector3& right,
                                                                          const Vector3& up, const Vector3& forward,
                                                                          float frustumPadding) const {
    return Test(box.Center(), frustumPadding, [&](int i) {
        const Vector3& normal = mPlanes[i].normal;
        // Expresses the normal in the box's own axes, which must have unit length for the reach to
        // be right.
        const Vector3 along(glm::dot(normal, right), glm::dot(normal, up), glm::dot(normal, forward));
        return glm::dot(box.Extents(), glm::abs(along));
    });
}

BoundingFrustum::Intersection BoundingFrustum::GetSphereIntersection(const Vector3& center, float radius,
                                                                     float frustumPadding) const {
    return Test(center, frustumPadding, [=](int) { return radius; });
}

bool BoundingFrustum::IntersectsBox(const Bounds& box, float frustumPadding) const {
    // Both sides are equal only if the near bottom right corner lies within the box on all three
    // axes. Such a box intersects whatever the plane tests say.
    const bool holdsCorner = glm::max(box.least, mCorners[7]) == glm::min(box.most, mCorners[7]);
    return holdsCorner || GetBoxIntersection(box, frustumPadding) != Outside;
}

void BoundingFrustum::CullBoxes(std::span<CullingBox> boxes, int boxCount) const {
    // A negative count culls nothing, and one beyond the span stops at its end.
    for (CullingBox& box : boxes.first(std::clamp<ptrdiff_t>(boxCount, 0, std::ssize(boxes))))
        box.IsInFrustum =
            Test(box.BoxCenter, 0, [&](int i) { return glm::dot(box.BoxExtents, mAbsNormals[i]); }) != Outside;
}

void BoundingFrustum::CullSpheres(std::span<CullingSphere> spheres, int sphereCount) const {
    for (CullingSphere& sphere : spheres.first(std::clamp<ptrdiff_t>(sphereCount, 0, std::ssize(spheres))))
        sphere.IsInFrustum = IntersectsSphere(sphere.SphereCenter, sphere.SphereRadius);
}

void BoundingFrustum::GetCorners(std::span<Vector3> outCorners) const { CopyOut(mCorners, outCorners); }

void BoundingFrustum::GetPlanes(std::span<Plane> outPlanes) const { CopyOut(mPlanes, outPlanes); }
