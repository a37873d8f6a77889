// Effects and weapons of attacks: content/assets/Prefab/Battle/Effects/AttackEffect/<name>.asset. Skills and their
// components refer to them in the column `attack_effect`.
#pragma once

#include <string>
#include <vector>

#include "base/event.h"
#include "base/task.h"
#include "battle/rules/ship_view.h"
#include "config/weapon_kinds.h"
#include "engine/assets/asset.h"
#include "engine/math.h"
#include "framework/assets/asset_paths.h"

// These types appear here only in references, pointers and template arguments, so code that uses
// their members has to include their headers itself.
class AirPlaneInstanceController;
class AirPlaneLauncher;
class GunController;
struct AirPlaneMoveConfig;

// Builds the accessor's name from the member's name: WITHOUT_EXT(BulletPrefabPath) defines
// BulletPrefabPathWithoutExt(). The path is worked out again on each call, so it follows later
// changes of the field.
#define WITHOUT_EXT(Path) \
    std::string Path##WithoutExt() const { return GetPathWithoutExt(Path); }

// Common part of the weapon attacks. OwnPrefabs covers only what a derived type adds, so a caller
// that needs every effect must also take the three paths here. TargetShipForwardSpeed is mutable
// so that it can be set through a const config. It is not in FIELDS, and since it belongs to the
// asset, attacks that share the asset overwrite each other's value.
struct AttackEffectConfigBase : DataAsset {
    AttackWeaponType WeaponType = AttackWeaponType::WeaponMainGun;
    std::string MuzzleEffectPrefabPath, HitShipEffectPrefabPath, HitWaterEffectPrefabPath;
    FIELDS(WeaponType, MuzzleEffectPrefabPath, HitShipEffectPrefabPath, HitWaterEffectPrefabPath)
    WITHOUT_EXT(MuzzleEffectPrefabPath)
    WITHOUT_EXT(HitShipEffectPrefabPath)
    WITHOUT_EXT(HitWaterEffectPrefabPath)

    virtual std::vector<std::string> OwnPrefabs() const { return {}; }  // prefab paths that a derived type adds

    // Velocity at which all ships sailed when the latest attack started. Delayed projectiles use it to aim ahead.
    mutable Vector3 TargetShipForwardSpeed{};
};

struct GunAttackEffectConfig : AttackEffectConfigBase {
    std::string BulletPrefabPath;
    std::string ImpactWavePrefabPath;  // effect of the muzzle blast on the water below the gun
    FIELDS_AND_BASE(AttackEffectConfigBase, BulletPrefabPath, ImpactWavePrefabPath)
    WITHOUT_EXT(BulletPrefabPath)
    WITHOUT_EXT(ImpactWavePrefabPath)

    std::vector<std::string> OwnPrefabs() const override {
        // Both entries are returned even if a path was not set, so a caller must expect entries
        // without a usable path.
        return {BulletPrefabPathWithoutExt(), ImpactWavePrefabPathWithoutExt()};
    }
};

struct TorpedoAttackEffectConfig : AttackEffectConfigBase {
    std::string BulletPrefabPath;
    FIELDS_AND_BASE(AttackEffectConfigBase, BulletPrefabPath)
    WITHOUT_EXT(BulletPrefabPath)

    std::vector<std::string> OwnPrefabs() const override { return {BulletPrefabPathWithoutExt()}; }
};

// --- These play the shot of one launcher themselves, in weapons/launchers.cpp

struct MissileAttackEffectConfig : AttackEffectConfigBase {
    std::string MissilePrefabPath;
    FIELDS_AND_BASE(AttackEffectConfigBase, MissilePrefabPath)
    WITHOUT_EXT(MissilePrefabPath)

    std::vector<std::string> OwnPrefabs() const override { return {MissilePrefabPathWithoutExt()}; }
    // Being const, Shoot cannot keep the state of a shot in ordinary members. Whatever differs
    // between two launchers that share this config has to travel in the arguments.
    void Shoot(const GunController& gun, int bulletInfoStartIdx, const WeaponShot& shot,
               Callback<void()> onAttackFinished) const;
};

struct LaserAttackEffectConfig : AttackEffectConfigBase {
    std::string LaserEffectPrefabPath, ImpactWavePrefabPath;
    FIELDS_AND_BASE(AttackEffectConfigBase, LaserEffectPrefabPath, ImpactWavePrefabPath)
    WITHOUT_EXT(LaserEffectPrefabPath)
    WITHOUT_EXT(ImpactWavePrefabPath)

    std::vector<std::string> OwnPrefabs() const override { return {LaserEffectPrefabPathWithoutExt()}; }
    void Shoot(const GunController& gun, int bulletInfoStartIdx, const WeaponShot& shot,
               Callback<void()> onAttackFinished) const;
};

// Splits an attack in two: Shoot works with the launcher and the movement of its planes, DropBomb
// with a single plane and its load.
struct AirPlaneAttackEffectConfig : AttackEffectConfigBase {
    std::string BulletPrefabPath;  // bomb or torpedo
    FIELDS_AND_BASE(AttackEffectConfigBase, BulletPrefabPath)
    WITHOUT_EXT(BulletPrefabPath)

    std::vector<std::string> OwnPrefabs() const override { return {BulletPrefabPathWithoutExt()}; }

    // positionCount and interval have no default values, so whoever creates a load must set them.
    // With 6 bombs and a positionCount of 2, the plane drops three times.
    struct BombLoad {  // bombs of one plane
        std::vector<BulletInfo> bombs;
        int positionCount;  // number of bombs that the plane drops at the same time
        float interval;
    };
    void Shoot(const AirPlaneMoveConfig& moveConfig, AirPlaneLauncher& launcher, int bulletInfoStartIdx,
               const WeaponShot& shot, Callback<void()> onAttackFinished) const;
    // The load is passed by value, because a coroutine keeps its own copy of such a parameter
    // while it is suspended. The plane is only a reference, so the task does not keep it alive.
    Task<> DropBomb(AirPlaneInstanceController& plane, BombLoad load, Callback<void()> onAttackFinished) const;
};

// --- Attacks of combat items

struct CombatItemAttackConfigBase : AttackEffectConfigBase {};

// An air strike that brings its own planes: their number, prefab and bomb load are set here rather
// than taken from a ship's weapons.
struct CombatItemAirPlaneAttackEffectConfig : AirPlaneAttackEffectConfig {
    int PlaneCount = 1;
    std::string PlanePrefabPath;
    int BombSpawnPositionCount = 1, BulletSpawnCountInEachPosition = 1;
    float BulletSpawnInterval = 0.05f;
    FIELDS_AND_BASE(AirPlaneAttackEffectConfig, PlaneCount, PlanePrefabPath, BombSpawnPositionCount,
                    BulletSpawnCountInEachPosition, BulletSpawnInterval)

    Event<AirPlaneInstanceController*> OnPlaneTakeoffListener;

    // With 2 positions and 3 bullets in each, a plane carries 6 bullets, and 4 such planes carry
    // 24 in total. If any of the factors is 0, the total is 0 too.
    int BulletCountOnSinglePlane() const { return BombSpawnPositionCount * BulletSpawnCountInEachPosition; }
    int TotalBulletCount() const { return PlaneCount * BulletCountOnSinglePlane(); }
};

struct CombatItemMissileAttackEffectConfig : MissileAttackEffectConfig {
    int MissileCount = 1;
    FIELDS_AND_BASE(MissileAttackEffectConfig, MissileCount)
};

// --- Damage without a weapon. The action refers to it in `string_param`.

struct DirectlyDamageConfig : DataAsset {
    // This type does not derive from AttackEffectConfigBase, so it cannot be passed where an
    // attack effect is expected, and it has no muzzle or water effects.
    AttackWeaponType WeaponType = AttackWeaponType::WeaponMainGun;
    std::string HitEffectPrefabPath, HitEffectSound;
    // The number of entries also scales the damage: {0.5, 1} makes two hits and thus deals the
    // full damage twice, while an empty list describes no hit.
    std::vector<float> TriggerTime;  // seconds until each hit; each hit deals the full damage
    bool ShowAnim = false;
    std::string AnimName;  // animation of the ship that is hit
    FIELDS(WeaponType, HitEffectPrefabPath, HitEffectSound, TriggerTime, ShowAnim, AnimName)
    WITHOUT_EXT(HitEffectPrefabPath)
};

// --- Effects shared by all ships: content/assets/Prefab/Battle/Effects/BattleCommonEffectConfig.asset

struct CommonEffectConfig : DataAsset {
    // A new effect needs its path in three places: the member, the FIELDS list and an accessor
    // without the extension.
    std::string CommonHealEffectPath, CommonReviveEffectPath, CommonHitOnShieldEffectPath;
    std::string CommonHitOnBlockDamageEffectPath, CommonIncreaseActionBarEffectPath, CommonDecreaseActionBarEffectPath;
    std::string CommonChaosTriggeredEffectPath, CommonTrueChaosTriggeredEffectPath, CommonAcidTriggeredEffectPath;
    std::string CommonPendingReviveEffectPath;
    FIELDS(CommonHealEffectPath, CommonReviveEffectPath, CommonHitOnShieldEffectPath, CommonHitOnBlockDamageEffectPath,
           CommonIncreaseActionBarEffectPath, CommonDecreaseActionBarEffectPath, CommonChaosTriggeredEffectPath,
           CommonTrueChaosTriggeredEffectPath, CommonAcidTriggeredEffectPath, CommonPendingReviveEffectPath)
    WITHOUT_EXT(CommonHealEffectPath)
    WITHOUT_EXT(CommonReviveEffectPath)
    WITHOUT_EXT(CommonHitOnShieldEffectPath)
    WITHOUT_EXT(CommonHitOnBlockDamageEffectPath)
    WITHOUT_EXT(CommonIncreaseActionBarEffectPath)
    WITHOUT_EXT(CommonDecreaseActionBarEffectPath)
    WITHOUT_EXT(CommonChaosTriggeredEffectPath)
    WITHOUT_EXT(CommonTrueChaosTriggeredEffectPath)
    WITHOUT_EXT(CommonPendingReviveEffectPath)
    std::string CommonCommonAcidTriggeredEffectPathWithoutExt() const {
        // Written by hand because the name of this accessor repeats "Common", which the macro
        // cannot produce from the member's name.
        return GetPathWithoutExt(CommonAcidTriggeredEffectPath);
    }
};

// Joins the parts without adding a separator, so the folder constant must end with a slash. The
// name comes without its extension: "Foo" gives the folder followed by "Foo.asset". An empty name
// is not caught and gives a path that ends in just ".asset".
inline std::string AttackEffectPath(const std::string& name) {
    return GlobalDefine::ATTACK_EFFECT_CONFIG_PATH + name + ".asset";
}
