// The show of a skill, which the action PlayEffect names in `string_param`. The files lie beside those of the attacks.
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
    std::string AnimName;  // of the caster
    float EffectDelayTime = 0;
    float ActionDurationTime = 0;  // the action lasts this long, whatever the effects do
    EffectSpawnPositionType EffectPositionType = EffectSpawnPositionType::Target;
    std::string SkillChargeEffectPrefabPath, SkillChargeSound, SkillEffectPrefabPath, SkillEffectSound;
    std::string SkillHitShipEffectPrefabPath, SkillHitShipSound;
    bool IsChargingToTarget = false;
    std::string SkillHitWaterEffectPrefabPath, SkillHitWaterSound, AnimWhenHitShipLeft, AnimWhenHitShipRight;
    float EffectEndTime = 0;  // below 0 the effect stays
    FIELDS(WeaponType, IsPlayWeaponAnim, IsWeaponRotateToTargets, WeaponAnimName, AnimName, EffectDelayTime,
           ActionDurationTime, EffectPositionType, SkillChargeEffectPrefabPath, SkillChargeSound, SkillEffectPrefabPath,
           SkillEffectSound, SkillHitShipEffectPrefabPath, SkillHitShipSound, IsChargingToTarget,
           SkillHitWaterEffectPrefabPath, SkillHitWaterSound, AnimWhenHitShipLeft, AnimWhenHitShipRight, EffectEndTime)
    WITHOUT_EXT(SkillChargeEffectPrefabPath)
    WITHOUT_EXT(SkillEffectPrefabPath)
    WITHOUT_EXT(SkillHitShipEffectPrefabPath)
    WITHOUT_EXT(SkillHitWaterEffectPrefabPath)

    // In weapons/skill_effects.cpp. Nothing reports an end.
    void PreloadEffect() const;
    void StartPlayEffect(const SkillEffectCast& cast) const;
    virtual void PlayCustomEffect(const SkillEffectCast&) const {}
    void SpawnEffect(const std::string& effectPath, SceneObject* targetTrans, ShipViewController* shipView) const;
};

// The weapons charge, and then the effect and its hit show on each slot of the other fleet.
struct SkillEffectMultiEffectOnTarget : SkillEffectConfigBase {
    struct WeaponConfig {
        float ChargeBeginTime = 0;
        std::string ChargeEffectNodePath;  // below the weapon
        FIELDS(ChargeBeginTime, ChargeEffectNodePath)
    };
    struct HitConfig {
        float AttackEffectDelayTime = 0, HitEffectDelayTime = 0;
        FIELDS(AttackEffectDelayTime, HitEffectDelayTime)
    };

    bool AttackEmptySpot = false;
    std::vector<WeaponConfig> WeaponConfigs;  // by weapon
    std::vector<HitConfig> HitConfigs;        // by slot; the last serves for the rest
    FIELDS_AND_BASE(SkillEffectConfigBase, AttackEmptySpot, WeaponConfigs, HitConfigs)

    void PlayCustomEffect(const SkillEffectCast& cast) const override;
    static SceneObject* FindNode(SceneObject* root, const std::string& path, SceneObject* defaultIfNull);
};

// Each gun charges, and fires the effect at the slot of its own number.
struct SkillEffectMultiShoot : SkillEffectConfigBase {
    struct ShootConfig {
        float ChargeBeginTime = 0, ChargeTime = 0;
        float ShootDelayTime = 0;  // after the charge has begun
        float ShootSpeed = 0;
        FIELDS(ChargeBeginTime, ChargeTime, ShootDelayTime, ShootSpeed)
    };

    bool IsGoThroughEmptySpot = false;
    std::vector<ShootConfig> ShootConfigs;  // by weapon
    FIELDS_AND_BASE(SkillEffectConfigBase, IsGoThroughEmptySpot, ShootConfigs)

    void PlayCustomEffect(const SkillEffectCast& cast) const override;

private:
    void ShootToTargetPosition(const ShootConfig& shootConfig, WeaponControllerBase* weapon, SceneObject* targetPos,
                               ShipConfig* targetShip, int hitSide, ShipConfig* validTargetShip) const;
    void ShootProjectile(const ShootConfig& shootConfig, const SceneObject& spawnPoint,
                         const SceneObject* targetPosition, ShipConfig* targetShip, int hitSide) const;
};
