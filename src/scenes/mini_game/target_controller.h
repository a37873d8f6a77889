// An enemy of the shooter, which falls as a ragdoll when it dies.
#pragma once

#include "base/task.h"
#include "engine/physics/physics_space.h"

class Animator;

class TargetController : public Component, public CollisionReceiver {
public:
    float DieLerpTime = 1.8f;                 // seconds from the hit until the enemy goes limp
    Ref<SceneObject> DieEffect, MuppetsRoot;  // shown at the hit point; root of the ragdoll's bones
    FIELDS(DieLerpTime, DieEffect, MuppetsRoot)

    bool death = false;

    void Die(const Vector3& dir, const Vector3& hitPoint);  // only the first call has an effect
    void Victory();
    void Reset();

    void Start() override;
    void OnCollisionEnter(const Collision& collision) override;

private:
    struct Bone {  // initial pose of a bone
        Ref<SceneObject> object;
        Vector3 localPosition;
        Quaternion localRotation;
    };

    Task<> GoLimp();
    void Remember(SceneObject& bone);
    void SetPuppetSolid(bool solid);

    Ref<Animator> animator;
    Ref<Collider> collider;
    Ref<SceneObject> Parent;
    Vector3 localPos{0};
    Quaternion localRot = kNoRotation;
    bool mIsKinematic = false;  // initial value, restored by a new game
    std::vector<Bone> mBones;
    std::optional<Task<>> am;
};
