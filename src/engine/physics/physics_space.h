// Simulates its scene's colliders. Those with a RigidBody fall, push and are pushed; all others are static. There is
// one space at a time. FixedUpdate steps it, so the same input gives the same result.
#pragma once

#include <memory>
#include <set>

#include "engine/collider.h"
#include "engine/scene/mono_singleton.h"

class btTypedConstraint;

struct RayHit {
    Vector3 point, normal;
    float distance;
    SceneObject* object;  // the object with the RigidBody, or with the collider if there is no body
};

struct Collision {
    SceneObject* other;     // the object with the RigidBody, or with the collider if there is no body
    Vector3 point, normal;  // the normal points away from the other object
};

// For components of an object with a body, or with a collider and no body.
class CollisionReceiver {
public:
    virtual void OnCollisionEnter(const Collision& collision) = 0;

protected:
    ~CollisionReceiver() = default;
};

class PhysicsSpace : public MonoSingleton<PhysicsSpace> {
public:
    Vector3 gravity{0, -9.81f, 0};
    FIELDS(gravity)

    PhysicsSpace();
    ~PhysicsSpace() override;

    // Returns all surfaces that the ray enters, the nearest first.
    std::vector<RayHit> RayCastAll(const Vector3& origin, const Vector3& direction, float distance);

    void FixedUpdate() override;

private:
    struct Body;
    struct Joint;
    struct World;

    static std::unique_ptr<btTypedConstraint> ConstraintOf(const Joint& joint);
    void TakeOver();  // copies changes of the scene's objects into the simulation
    void TakeOverJoints();
    void GiveBack();
    void ReportCollisions();

    std::unique_ptr<World> mWorld;
};
