/*
 * Adds the three physics components to the shared TextTypes instance under their class names when
 * AddPhysicsComponents is called.
 */
#include "engine/physics/physics_table.h"

#include "engine/physics/physics_space.h"
#include "engine/physics/rigid_body.h"
#include "engine/scene/prefab.h"

void AddPhysicsComponents() {
    TextTypes& types = TextTypes::Instance();
    types.AddComponent<CharacterJoint>("CharacterJoint");
    types.AddComponent<PhysicsSpace>("PhysicsSpace");
    types.AddComponent<RigidBody>("RigidBody");
}
