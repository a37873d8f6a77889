// An enemy of the shooter. A bullet kills him, and so does what falls on him; then he falls like a puppet.
#pragma once

#include "base/task.h"
#include "engine/physics/physics_space.h"

class Animator;

class TargetController : public Component, public CollisionReceiver {
public:
    float DieLerpTime = 1.8f;                 // seconds of dying before he goes limp
    Ref<SceneObject> DieEffect, MuppetsRoot;  // shown where he is hit; of the puppet's bones
    FIELDS(DieLerpTime, DieEffect, MuppetsRoot)

    bool death = false;

    void Die(const Vector3& dir, const Vector3& hitPoint);  // once
    void Victory();
    void Reset();

    void Start() override;
    void OnCollisionEnter(const Collision& collision) override;

private:
    struct Bone {  // as it was at the start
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
    bool mIsKinematic = false;  // at the start: the dead always are
    std::vector<Bone> mBones;
    std::optional<Task<>> am;
};
