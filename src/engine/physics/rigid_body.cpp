/*
 * Registers the joint and body components with TextTypes under their class names.
 */
#include "engine/physics/rigid_body.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

GATHERED(TextTypes& types) {
    types.AddComponent<CharacterJoint>("CharacterJoint");
    types.AddComponent<RigidBody>("RigidBody");
}
