// Base class of boxes, spheres and capsules, which are solid in a scene with a PhysicsSpace.
#pragma once

#include "engine/math.h"
#include "engine/scene/component.h"

struct Collider : Component {
    Vector3 center{0};  // in the object's local space
    FIELDS(center)
};
