#pragma once

#include <vector>

#include "engine/math.h"

class BoxCollider;

namespace Utils {

bool PointInOABB(const Vector3& point, const BoxCollider& box);  // false for a point on the surface

}  // namespace Utils

namespace MathUtility {

// Returns degrees from -180 to 180.
Vector3 ToEulerAnglesLimitIn180(const Quaternion& rotation);

// The line through the point must not be parallel to the plane.
Vector3 GetIntersectWithLineAndPlane(const Vector3& point, const Vector3& direction, const Vector3& planeNormal,
                                     const Vector3& planePoint);

// Returns `count` random numbers that add up to sumValue.
std::vector<float> FixedSumRandomNumbers(float sumValue, int count);

}  // namespace MathUtility
