/*
 * Converts between Euler angles, quaternions and matrices. ToEuler reads its angles from the
 * matrix that FromEuler's order of rotations produces, so the two must change together.
 */
#include "engine/math.h"

#include <algorithm>
#include <cmath>

Vector3 Normalized(const Vector3& vector) {
    const float length = glm::length(vector);
    return length > 1e-5f ? vector / length : Vector3(0);
}

Quaternion FromEuler(const Vector3& degrees) {
    const Vector3 angles = glm::radians(degrees);
    return glm::angleAxis(angles.y, kUp) * glm::angleAxis(angles.x, kRight) * glm::angleAxis(angles.z, kForward);
}

Vector3 ToEuler(const Quaternion& rotation) {
    const glm::mat3 m = glm::mat3_cast(rotation);
    // The rotated z axis has y = -sin(pitch). Rounding can push it slightly past 1, where asin
    // would give NaN.
    const float sinPitch = std::clamp(-m[2].y, -1.0f, 1.0f);
    Vector3 angles;
    angles.x = std::asin(sinPitch);
    if (std::abs(sinPitch) < 0.99999f) {
        angles.y = std::atan2(m[2].x, m[2].z);
        angles.z = std::atan2(m[0].y, m[1].y);
    } else {  // looking straight up or down: yaw and roll are the same rotation
        angles.y = std::atan2(-m[0].z, m[0].x);
        angles.z = 0;
    }
    angles = glm::degrees(angles);
    for (int i = 0; i < 3; ++i) {
        if (angles[i] < 0) angles[i] += 360;
        // Adding 360 to a tiny negative angle such as -0.000001 rounds to exactly 360, which
        // becomes 0 here.
        if (angles[i] >= 360) angles[i] = 0;
    }
    return angles;
}

Quaternion LookRotation(const Vector3& direction, const Vector3& up) {
    const Vector3 forward = Normalized(direction);
    if (forward == Vector3(0)) return kNoRotation;
    Vector3 right = Normalized(glm::cross(up, forward));
    // If `up` is parallel to the direction, the cross product is zero. Looking straight down then
    // uses kForward as up.
    if (right == Vector3(0)) right = Normalized(glm::cross(std::abs(forward.y) > 0.9f ? kForward : kUp, forward));
    return glm::normalize(glm::quat_cast(glm::mat3(right, glm::cross(forward, right), forward)));
}

Matrix Placement(const Vector3& position, const Quaternion& rotation, const Vector3& scale) {
    Matrix matrix = glm::mat4_cast(rotation);
    // Scales the columns, so scale acts along the object's own axes before rotation.
    for (int i = 0; i < 3; ++i) matrix[i] *= scale[i];
    matrix[3] = Vector4(position, 1);
    return matrix;
}
