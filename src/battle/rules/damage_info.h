// One hit or heal on one ship. An action fills it, the ship changes it as it takes it.
#pragma once

#include "battle/rules/battle_types.h"
#include "config/skill_kinds.h"

struct DamageInfo {
    ::AttackType AttackType = ::AttackType::AtNone;
    ::DamageType DamageType = ::DamageType::DtNone;
    ShipObject* Target = nullptr;
    BattleSkillStateOnTarget SkillState = BattleSkillStateOnTarget::Normal;
    bool IsHit = false;
    bool IsCritical = false;
    bool IsTargetKilled = false;
    bool IsHeal = false;
    bool IsIgnoreShield = false;
    bool IsIgnoreTargetDef = false;
    bool IsFromBuff = false;
    bool IsDirectlyAttacked = false;  // only such damage is shared and rebounds
    bool IsAoe = false;
    bool IsSharedDamage = false;      // is not shared again
    bool IsCanReboundDamage = false;  // though it is not direct

    float CritDamageRatio = 0;
    float Damage = 0;  // still to be applied
    float DirectDamage = 0;
    float ShieldDamage = 0;
    float RealDamage = 0;  // what the hit points changed by
    float RealDamageBeforeBlock = 0;

    float TotalDamage() const { return Damage + ShieldDamage; }

    void SetDamage(float damage, bool isDirectDamage) {
        IsDirectlyAttacked = isDirectDamage;
        SetDamage(damage);
    }
    void SetDamage(float damage, float shieldDamage) {
        Damage = RealDamage = damage;
        ShieldDamage = shieldDamage;
    }
    void SetDamage(float damage) {
        Damage = damage;
        SetRealDamage(damage);
    }
    void SetRealDamage(float damage) {
        RealDamage = damage;
        if (IsDirectlyAttacked) DirectDamage = damage;
    }
    void SetCritDamageRatio(float ratio) { CritDamageRatio = ratio; }
    void CachaDamageBeforeBlock() { RealDamageBeforeBlock = RealDamage; }
};
