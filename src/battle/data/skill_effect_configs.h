// Visual effects of skills, in the same folder as the effects of attacks. Rows of the skill action PlayEffect name them
// in the column `string_param`.
#pragma once

#include "battle/data/attack_effect_configs.h"

class SceneObject;
class ShipConfig;
class ShipViewController;
class WeaponControllerBase;
struct SkillEffectCast;

ENUM(EffectSpawnPositionType, Target, Self, TargetTeam, SelfTeam, Custom)

struct SkillEffectConfigBase : DataAsset {
    AttackWeaponType WeaponType = AttackWeaponType::WeaponMainGun;
    bool IsPlayWeaponAnim = false, IsWeaponRotateToTargets = false;
    std::string WeaponAnimName;
    std::string AnimName;  // animation of the caster
    float EffectDelayTime = 0;
    float ActionDurationTime = 0;  // duration of the action, however long the effects last
    EffectSpawnPositionType EffectPositionType = EffectSpawnPositionType::Target;
    std::string SkillChargeEffectPrefabPath, SkillChargeSound, SkillEffectPrefabPath, SkillEffectSound;
    std::string SkillHitShipEffectPrefabPath, SkillHitShipSound;
    bool IsChargingToTarget = false;
    std::string SkillHitWaterEffectPrefabPath, SkillHitWaterSound, AnimWhenHitShipLeft, AnimWhenHitShipRight;
    float EffectEndTime = 0;  // seconds until the effect disappears; if negative, it stays
    FIELDS(WeaponType, IsPlayWeaponAnim, IsWeaponRotateToTargets, WeaponAnimName, AnimName, EffectDelayTime,
           ActionDurationTime, EffectPositionType, SkillChargeEffectPrefabPath, SkillChargeSound, SkillEffectPrefabPath,
           SkillEffectSound, SkillHitShipEffectPrefabPath, SkillHitShipSound, IsChargingToTarget,
           SkillHitWaterEffectPrefabPath, SkillHitWaterSound, AnimWhenHitShipLeft, AnimWhenHitShipRight, EffectEndTime)
    WITHOUT_EXT(SkillChargeEffectPrefabPath)
    WITHOUT_EXT(SkillEffectPrefabPath)
    WITHOUT_EXT(SkillHitShipEffectPrefabPath)
    WITHOUT_EXT(SkillHitWaterEffectPrefabPath)

    void PreloadEffect() const;
    void StartPlayEffect(const SkillEffectCast& cast) const;
    virtual void PlayCustomEffect(const SkillEffectCast&) const {}
    void SpawnEffect(const std::string& effectPath, SceneObject* targetTrans, ShipViewController* shipView) const;
};

// The caster's weapons charge, then effects appear at the slots of the opposing fleet.
struct SkillEffectMultiEffectOnTarget : SkillEffectConfigBase {
    struct WeaponConfig {
        float ChargeBeginTime = 0;
        std::string ChargeEffectNodePath;  // path relative to the weapon
        FIELDS(ChargeBeginTime, ChargeEffectNodePath)
    };
    struct HitConfig {
        float AttackEffectDelayTime = 0, HitEffectDelayTime = 0;
        FIELDS(AttackEffectDelayTime, HitEffectDelayTime)
    };

    bool AttackEmptySpot = false;
    std::vector<WeaponConfig> WeaponConfigs;  // one for each weapon
    std::vector<HitConfig> HitConfigs;        // by place in the target formation; later places use the last entry
    FIELDS_AND_BASE(SkillEffectConfigBase, AttackEmptySpot, WeaponConfigs, HitConfigs)

    void PlayCustomEffect(const SkillEffectCast& cast) const override;
    static SceneObject* FindNode(SceneObject* root, const std::string& path, SceneObject* defaultIfNull);
};

// Each gun charges, then fires at one slot of the opposing fleet: the first gun at the first slot, and so on.
struct SkillEffectMultiShoot : SkillEffectConfigBase {
    struct ShootConfig {
        float ChargeBeginTime = 0, ChargeTime = 0;
        float ShootDelayTime = 0;  // seconds from the start of charging to the shot
        float ShootSpeed = 0;
        FIELDS(ChargeBeginTime, ChargeTime, ShootDelayTime, ShootSpeed)
    };

    bool IsGoThroughEmptySpot = false;
    std::vector<ShootConfig> ShootConfigs;  // one for each weapon
    FIELDS_AND_BASE(SkillEffectConfigBase, IsGoThroughEmptySpot, ShootConfigs)

    void PlayCustomEffect(const SkillEffectCast& cast) const override;

private:
    void ShootToTargetPosition(const ShootConfig& shootConfig, WeaponControllerBase* weapon, SceneObject* targetPos,
                               ShipConfig* targetShip, int hitSide, ShipConfig* validTargetShip) const;
    void ShootProjectile(const ShootConfig& shootConfig, const SceneObject& spawnPoint,
                         const SceneObject* targetPosition, ShipConfig* targetShip, int hitSide) const;
};
