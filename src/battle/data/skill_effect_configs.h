// The show of a skill, which the action PlayEffect names in `string_param`. The files lie beside those of the attacks.
#pragma once

#include "battle/data/attack_effect_configs.h"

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
};
