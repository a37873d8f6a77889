// World-aligned bounding boxes of colliders, and their intersection.
#pragma once

#include <optional>

#include "engine/assets/fields.h"
#include "engine/render/mesh.h"

class BoxCollider;
class Component;

struct AuthoredBox {
    Vector3 center{0}, extents{0};
    FIELDS(center, extents)

    Bounds ToBounds() const { return {center - extents, center + extents}; }
};

Bounds WorldBoxOf(const BoxCollider& collider);
std::optional<Bounds> WorldBoxIfCollider(const Component& component);

inline bool Intersects(const Bounds& a, const Bounds& b) {  // true even if the boxes only touch
    return a.least.x <= b.most.x && a.most.x >= b.least.x && a.least.y <= b.most.y && a.most.y >= b.least.y &&
           a.least.z <= b.most.z && a.most.z >= b.least.z;
}
