// Simulates its scene's colliders. Those without a RigidBody are static. Only one space can exist.
#pragma once

#include <memory>
#include <set>

#include "engine/collider.h"
#include "engine/scene/mono_singleton.h"

class btTypedConstraint;

struct RayHit {
    Vector3 point, normal;
    float distance;
    SceneObject* object;
};

struct Collision {
    SceneObject* other;
    Vector3 point, normal;  // the normal points away from the other object
};

// Must be on the object with the RigidBody, or with the collider if there is no RigidBody.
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

    // The nearest hit is first.
    std::vector<RayHit> RayCastAll(const Vector3& origin, const Vector3& direction, float distance);

    void FixedUpdate() override;

private:
    struct Body;
    struct Joint;
    struct World;

    static std::unique_ptr<btTypedConstraint> ConstraintOf(const Joint& joint);
    void TakeOver();  // copies changes of the scene into the simulation
    void TakeOverJoints();
    void GiveBack();
    void ReportCollisions();

    std::unique_ptr<World> mWorld;
};
