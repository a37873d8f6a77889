// The player's marine.
#pragma once

#include "base/task.h"
#include "engine/scene/scene_object.h"

class Animator;

class ShooterController : public Component {
public:
    struct Arm {  // Hand is a child of Lower, Lower of Upper
        Ref<SceneObject> Upper, Lower, Hand;
        FIELDS(Upper, Lower, Hand)
    };

    int BulletCount = 10;
    float BullteSpeed = 30, BullteLive = 2;  // speed in units per second, and lifetime in seconds
    Ref<SceneObject> LocalCenter;            // the gun moves around this point
    Ref<SceneObject> Gun, AnimationGun;      // Gun is shown while the hands hold it, otherwise AnimationGun
    Ref<SceneObject> muzzle, breech, handle, clip;
    // Distance from the gun to the body: current, aiming up, aiming down.
    float GunToBody = 0.6f, MixToBody = 0.6f, MaxToBody = 0.8f;
    float AngleOffset = 25;  // degrees turned towards the camera
    Ref<SceneObject> InjuredEffect;
    Arm RightArm, LeftArm;
    FIELDS(BulletCount, BullteSpeed, BullteLive, LocalCenter, Gun, AnimationGun, muzzle, breech, handle, clip,
           GunToBody, MixToBody, MaxToBody, AngleOffset, InjuredEffect, RightArm, LeftArm)

    int CurrentBulletCount = 10;
    bool death = false, IKactive = false;  // IKactive: the hands hold the gun

    bool GetBullet();  // takes one bullet; returns false if none is left
    bool HasBullet() const { return CurrentBulletCount > 0; }
    void SetBlend(float blend);  // 0 aims down, 1 aims up
    void Shoot();
    void Victory();
    void Die(const Vector3& hitPoint);
    void Reset();

    void TurnTo(float x);  // turns the marine towards this x position
    // `back`: direction from the target to the marine. `kick`: recoil in degrees.
    void HoldGun(const Vector3& back, float distance, float kick);

    void Start() override;
    void LateUpdate() override;

private:
    Task<> LoseWhenLastBulletIsGone();
    void LetGo(std::string_view state);

    Ref<Animator> animator;
    Ref<SceneObject> Parent;
    Vector3 localPos{0};
    Quaternion localRot = kNoRotation;
    std::optional<Task<>> mLastBullet;
};
