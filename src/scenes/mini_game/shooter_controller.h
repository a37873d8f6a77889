// The player's marine: his gun, his bullets, and how he holds himself.
#pragma once

#include "base/task.h"
#include "engine/scene/scene_object.h"

class Animator;

class ShooterController : public Component {
public:
    struct Arm {  // its parts lie below each other, along -y
        Ref<SceneObject> Upper, Lower, Hand;
        FIELDS(Upper, Lower, Hand)
    };

    int BulletCount = 10;
    float BullteSpeed = 30, BullteLive = 2;  // of each bullet: units a second, and seconds
    Ref<SceneObject> LocalCenter;            // what he aims around
    Ref<SceneObject> Gun, AnimationGun;      // in his hands, and the one that clips move while his hands let go
    Ref<SceneObject> muzzle, breech, handle, clip;
    float GunToBody = 0.6f, MixToBody = 0.6f, MaxToBody = 0.8f;  // the distance now, aiming up, and down
    float AngleOffset = 25;                                      // he turns so far towards the camera
    Ref<SceneObject> InjuredEffect;
    Arm RightArm, LeftArm;
    FIELDS(BulletCount, BullteSpeed, BullteLive, LocalCenter, Gun, AnimationGun, muzzle, breech, handle, clip,
           GunToBody, MixToBody, MaxToBody, AngleOffset, InjuredEffect, RightArm, LeftArm)

    int CurrentBulletCount = 10;
    bool death = false, IKactive = false;  // the hands hold the gun while that is on

    bool GetBullet();  // takes one; after the last he has only as long as it flies
    bool HasBullet() const { return CurrentBulletCount > 0; }
    void SetBlend(float blend);  // from aiming down, 0, to aiming up
    void Shoot();
    void Victory();
    void Die(const Vector3& hitPoint);
    void Reset();

    void TurnTo(float x);                                           // to the side where that is
    void HoldGun(const Vector3& back, float distance, float kick);  // away from where he aims; the kick in degrees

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
