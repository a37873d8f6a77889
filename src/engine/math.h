// Vectors and rotations. The world is left-handed: x right, y up, z forward; +90 degrees about y rotate z into x.
#pragma once

#define GLM_FORCE_LEFT_HANDED
#define GLM_FORCE_XYZW_ONLY
#define GLM_ENABLE_EXPERIMENTAL
#include <glm/gtc/quaternion.hpp>
#include <glm/gtx/quaternion.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>

using Vector2 = glm::vec2;
using Vector3 = glm::vec3;
using Vector4 = glm::vec4;
using Quaternion = glm::quat;
using Matrix = glm::mat4;

struct Color {
    float r = 1, g = 1, b = 1, a = 1;
    bool operator==(const Color&) const = default;
};
inline Color operator*(const Color& a, const Color& b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }

inline constexpr Vector3 kRight{1, 0, 0}, kUp{0, 1, 0}, kForward{0, 0, 1};
inline constexpr Quaternion kNoRotation{1, 0, 0, 0};

// Returns the zero vector if the vector is too short.
Vector3 Normalized(const Vector3& vector);

// Angles in degrees: x pitch, y yaw, z roll. Roll is applied first, then pitch, then yaw.
Quaternion FromEuler(const Vector3& degrees);
Vector3 ToEuler(const Quaternion& rotation);  // in degrees, each from 0 to 360

// Rotates the z axis to the direction. Returns kNoRotation if the direction is zero.
Quaternion LookRotation(const Vector3& direction, const Vector3& up = kUp);

Matrix Placement(const Vector3& position, const Quaternion& rotation, const Vector3& scale);
