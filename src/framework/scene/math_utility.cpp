/*
 * Helpers for geometry, and for splitting a sum at random with the shared generator.
 */
#include "framework/scene/math_utility.h"

#include <algorithm>

#include "engine/box_collider.h"
#include "engine/random.h"

bool Utils::PointInOABB(const Vector3& point, const BoxCollider& box) {
    // In the local space of the box its sides are parallel to the axes, so one comparison for each
    // axis is enough even if the box is rotated.
    const Vector3 distance = glm::abs(box.Owner().PointToLocal(point) - box.center), half = box.size * 0.5f;
    return distance.x < half.x && distance.y < half.y && distance.z < half.z;
}

Vector3 MathUtility::ToEulerAnglesLimitIn180(const Quaternion& rotation) {
    Vector3 angles = ToEuler(rotation);
    // 270 becomes -90, while 180 stays as it is.
    for (int i = 0; i < 3; ++i)
        if (angles[i] > 180) angles[i] -= 360;
    return angles;
}

Vector3 MathUtility::GetIntersectWithLineAndPlane(const Vector3& point, const Vector3& direction,
                                                  const Vector3& planeNormal, const Vector3& planePoint) {
    const Vector3 along = Normalized(direction);
    // The quotient is the signed distance along the unit direction, negative if the plane is
    // behind the point. From the origin along (0, 0, 2) to the plane z = 5 it is 5 / 1, which
    // gives (0, 0, 5).
    return point + along * (glm::dot(planeNormal, planePoint - point) / glm::dot(planeNormal, along));
}

std::vector<float> MathUtility::FixedSumRandomNumbers(float sumValue, int count) {
    if (count <= 0) return {};
    // The last cut stays 1, so the parts cover the whole sum. Cuts at 0.2, 0.7 and 1 with a sum of
    // 10 give 2, 5 and 3.
    std::vector<float> cuts(count, 1);
    for (int i = 0; i < count - 1; ++i) cuts[i] = Random::Instance().Range(0.0001f, 0.9999f);
    std::ranges::sort(cuts);
    std::vector<float> parts;
    float last = 0;
    for (const float cut : cuts) parts.push_back((cut - std::exchange(last, cut)) * sumValue);
    return parts;
}
