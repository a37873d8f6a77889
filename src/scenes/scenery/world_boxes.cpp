/*
 * Finds axis-aligned world boxes around box, sphere and capsule colliders; other components give
 * no box.
 */
#include "scenes/scenery/world_boxes.h"

#include "engine/box_collider.h"
#include "engine/round_colliders.h"

namespace {

Bounds BoxInWorld(const Component& collider, const Vector3& center, const Vector3& extents) {
    return Transformed({center - extents, center + extents}, collider.Owner().LocalToWorld());
}

}  // namespace

Bounds WorldBoxOf(const BoxCollider& collider) {
    // A negative size would otherwise swap the least and the most corner.
    return BoxInWorld(collider, collider.center, glm::abs(collider.size) * 0.5f);
}

std::optional<Bounds> WorldBoxIfCollider(const Component& component) {
    if (const auto* box = dynamic_cast<const BoxCollider*>(&component)) return WorldBoxOf(*box);
    if (const auto* ball = dynamic_cast<const SphereCollider*>(&component)) {
        const Vector3 scale = glm::abs(ball->Owner().LossyScale()), center = ball->Owner().PointToWorld(ball->center);
        // The largest axis scale applies to the whole ball: radius 1 at scale (1, 2, 3) gives 3.
        const float radius = ball->radius * std::max({scale.x, scale.y, scale.z});
        return Bounds{center - radius, center + radius};
    }
    if (const auto* capsule = dynamic_cast<const CapsuleCollider*>(&component)) {
        Vector3 extents(capsule->radius);
        // Along the capsule's axis, half the height counts, but at least the radius: with radius
        // 0.5, height 2 gives 1 and height 0.6 gives 0.5.
        extents[std::clamp(capsule->direction, 0, 2)] = std::max(capsule->height / 2, capsule->radius);
        return BoxInWorld(*capsule, capsule->center, extents);
    }
    return {};
}
