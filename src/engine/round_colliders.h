// Spheres and capsules, as approximate collision shapes.
#pragma once

#include "engine/collider.h"

struct SphereCollider : Collider {
    float radius = 0.5f;
    FIELDS_AND_BASE(Collider, radius)
};

struct CapsuleCollider : Collider {
    float radius = 0.5f, height = 2;  // the height includes both round ends
    int direction = 1;                // along x, y or z: 0, 1 or 2
    FIELDS_AND_BASE(Collider, radius, height, direction)
};
