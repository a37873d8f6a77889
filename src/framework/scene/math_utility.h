#pragma once

#include <vector>

#include "engine/math.h"

class BoxCollider;

namespace Utils {

bool PointInOABB(const Vector3& point, const BoxCollider& box);  // a point on a face is outside

}  // namespace Utils

namespace MathUtility {

// Returns degrees from -180 to 180.
Vector3 ToEulerAnglesLimitIn180(const Quaternion& rotation);

// The line through the point must not be parallel to the plane.
Vector3 GetIntersectWithLineAndPlane(const Vector3& point, const Vector3& direction, const Vector3& planeNormal,
                                     const Vector3& planePoint);

// Returns random parts that add up to the sum.
std::vector<float> FixedSumRandomNumbers(float sumValue, int count);

}  // namespace MathUtility
