#pragma once

#include "engine/collider.h"

struct SphereCollider : Collider {
    float radius = 0.5f;
    FIELDS_AND_BASE(Collider, radius)
};

struct CapsuleCollider : Collider {
    float radius = 0.5f, height = 2;  // height includes both round ends
    int direction = 1;                // axis of the capsule: 0 is x, 1 is y, 2 is z
    FIELDS_AND_BASE(Collider, radius, height, direction)
};
