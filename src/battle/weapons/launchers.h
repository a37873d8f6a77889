// Weapons other than guns, such as torpedo tubes, and the points where aircraft take off.
#pragma once

#include "battle/weapons/weapon_controller.h"
#include "engine/motion/clip_player.h"

// A gun that does not turn at all if CanRotateYaw is false.
class FixableGunController : public GunController {
public:
    bool CanRotateYaw = true;
    FIELDS_AND_BASE(GunController, CanRotateYaw)

    void AimToTargetPosition(const Vector3& targetPos, float time, float pitch, Ease pitchEaseType) override;
    void ResetGunRotation(float time) override;
};

class LaserGunController : public FixableGunController {
public:
    void Shoot(int bulletInfoStartIdx, const WeaponShot& shot, Callback<void()> onAttackFinished) override;
};

class MissileGunController : public FixableGunController {
public:
    void Shoot(int bulletInfoStartIdx, const WeaponShot& shot, Callback<void()> onAttackFinished) override;
};

class TorpedoLauncherController : public GunController {
public:
    std::vector<Ref<ClipPlayer>> TorpedoAnims;  // one for each tube; only played in close-ups
    FIELDS_AND_BASE(GunController, TorpedoAnims)

    void Shoot(int bulletInfoStartIdx, const WeaponShot& shot, Callback<void()> onAttackFinished) override;

    void OnCloseUpEffectStart(float effectDuration, const WeaponTypes& weaponTypes) override;
    void OnCloseUpEffectEnd() override;
    void PlayMuzzleEffectOnly(const MuzzleRipple& ripple) override;
    int GetPlayMuzzleEffectCount() const override { return static_cast<int>(TorpedoAnims.size()); }
};

class AirPlaneLauncher : public WeaponControllerBase {
public:
    std::string PlanePrefabPath;
    int BombSpawnPositionCount = 1, BulletSpawnCountInEachPosition = 1;
    float BulletSpawnInterval = 0.05f;
    FIELDS_AND_BASE(WeaponControllerBase, PlanePrefabPath, BombSpawnPositionCount, BulletSpawnCountInEachPosition,
                    BulletSpawnInterval)

    std::string PlanePrefabPathWithoutExt() const;
    int BulletCount() const override { return BombSpawnPositionCount * BulletSpawnCountInEachPosition; }
    void Shoot(int bulletInfoStartIdx, const WeaponShot& shot, Callback<void()> onAttackFinished) override;
    void LaunchPlaneInstance() {}

    void Awake() override { Owner().SetActive(false); }  // hides the object, which only marks where planes start
};
