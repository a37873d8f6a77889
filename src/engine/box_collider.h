/*
 * Gives colliders a box shape, centred on the inherited center.
 */
#pragma once

#include "engine/collider.h"
#include "engine/scene/scene_object.h"

class BoxCollider : public Collider {
public:
    Vector3 size{1};
    FIELDS_AND_BASE(Collider, size)

    Vector3 ClosestPoint(const Vector3& point) const {  // returns the point itself if it is inside
        const Vector3 local = Owner().PointToLocal(point);
        // Clamping in local space lets the box's faces stay axis-aligned however the object is
        // turned.
        const Vector3 closest = glm::clamp(local, center - size * 0.5f, center + size * 0.5f);
        return closest == local ? point : Owner().PointToWorld(closest);
    }
};
