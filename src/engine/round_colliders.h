// Balls and capsules in the scene: the rough shapes of things that meet.
#pragma once

#include "engine/math.h"
#include "engine/scene/component.h"

struct SphereCollider : Component {
    Vector3 center{0};  // in its object's space
    float radius = 0.5f;
    FIELDS(center, radius)
};

struct CapsuleCollider : Component {
    Vector3 center{0};
    float radius = 0.5f, height = 2;  // the height includes both round ends
    int direction = 1;                // along x, y or z: 0, 1 or 2
    FIELDS(center, radius, height, direction)
};
