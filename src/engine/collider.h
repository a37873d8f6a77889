// The base of the shapes that things meet with: boxes, balls and capsules. Below a PhysicsSpace they are solid.
#pragma once

#include "engine/math.h"
#include "engine/scene/component.h"

struct Collider : Component {
    Vector3 center{0};  // in its object's space
    FIELDS(center)
};
