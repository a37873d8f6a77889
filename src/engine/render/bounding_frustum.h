// A camera's view volume, as eight corners and six planes.
#pragma once

#include <array>
#include <span>

#include "engine/render/mesh.h"

class Camera;

struct Plane {  // a point p is in front of it if dot(normal, p) + distance >= 0
    Vector3 normal{0};
    float distance = 0;
};

struct BoundingSphere {
    Vector3 position{0};
    float radius = 0;
};

class BoundingFrustum {
public:
    static constexpr int PlaneCount = 6, CornerCount = 8;
    enum Intersection : int { Outside, Crossing, Inside };

    struct CullingBox {
        Vector3 BoxCenter{0}, BoxExtents{0};
        bool IsInFrustum = false;
    };
    struct CullingSphere {
        Vector3 SphereCenter{0};
        float SphereRadius = 0;
        bool IsInFrustum = false;
    };

    Vector3 Position{0};  // of the camera

    void Init() { *this = {}; }
    void Dispose() { Init(); }

    void Update(const Camera& camera);
    void Update(const Camera& camera, float farClipPlane);  // the far corners still use camera.farPlane
    void Update(const Vector3& position, const Quaternion& orientation, float fov, float nearClipPlane,
                float farClipPlane, float aspect);
    void Update(const Matrix& viewProjection);  // does not change `Position`

    // Shapes up to frustumPadding outside the frustum count as crossing.
    Intersection GetBoxIntersection(const Bounds& box, float frustumPadding = 0) const;
    Intersection GetOrientedBoxIntersection(const Bounds& box, const Vector3& right, const Vector3& up,
                                            const Vector3& forward, float frustumPadding = 0) const;
    Intersection GetSphereIntersection(const Vector3& center, float radius, float frustumPadding = 0) const;
    Intersection GetSphereIntersection(const BoundingSphere& sphere, float frustumPadding = 0) const {
        return GetSphereIntersection(sphere.position, sphere.radius, frustumPadding);
    }

    bool IntersectsBox(const Bounds& box, float frustumPadding = 0) const;
    bool IntersectsOrientedBox(const Bounds& box, const Vector3& right, const Vector3& up, const Vector3& forward,
                               float frustumPadding = 0) const {
        return GetOrientedBoxIntersection(box, right, up, forward, frustumPadding) != Outside;
    }
    bool IntersectsSphere(const Vector3& center, float radius, float frustumPadding = 0) const {
        return GetSphereIntersection(center, radius, frustumPadding) != Outside;
    }
    bool IntersectsSphere(const BoundingSphere& sphere, float frustumPadding = 0) const {
        return GetSphereIntersection(sphere, frustumPadding) != Outside;
    }
    bool Contains(const Vector3& point) const { return IntersectsSphere(point, 0); }

    void CullBoxes(std::span<CullingBox> boxes, int boxCount) const;
    void CullSpheres(std::span<CullingSphere> spheres, int sphereCount) const;

    // Corners: far, then near, each bottom left, top left, top right, bottom right.
    void GetCorners(std::span<Vector3> outCorners) const;
    void GetPlanes(std::span<Plane> outPlanes) const;  // left, right, bottom, top, near, far; all face inwards

private:
    void SetCorners(const Quaternion& orientation, float distance, const Vector2& halfSize, int first);
    void SetPlanes(const Vector3& forward, float nearClipPlane, float farClipPlane);
    void SetPlane(int index, const Plane& plane);
    template <class Reach>
    Intersection Test(const Vector3& center, float padding, Reach reachTowards) const;

    std::array<Vector3, CornerCount> mCorners{};
    std::array<Plane, PlaneCount> mPlanes{};
    std::array<Vector3, PlaneCount> mAbsNormals{};
};
