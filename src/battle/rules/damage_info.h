// A hit or heal on one ship. A hit is processed in these steps:
//
//   1. An action rolls its strength, whether it hits and whether it is critical (skills/actions, shared code in
//      amounts.h). Weapons pass their damage on when the first bullet arrives (normal_attack.cpp).
//   2. The target takes it, in the order of ship_damage.cpp: OnDirectlyHit applies sharing, defence and the cap,
//      TakeDamage applies blocks and shields, and LoseHp reduces the hit points. Buff damage and heals start with
//      TakeHealOrDamage. Rebounding damage hits the attacker as a separate hit, starting with OnDirectlyHit.
//   3. The action adds it to its result, and BattleEventController notifies the listeners.
#pragma once

#include "battle/rules/battle_types.h"
#include "config/skill_kinds.h"

struct DamageInfo {
    // --- Set by the action, constant from then on
    ::AttackType AttackType = ::AttackType::AtNone;
    ::DamageType DamageType = ::DamageType::DtNone;
    ShipObject* Target = nullptr;
    BattleSkillStateOnTarget SkillState = BattleSkillStateOnTarget::Normal;
    bool IsHit = false;
    bool IsCritical = false;
    bool IsHeal = false;
    bool IsIgnoreShield = false;
    bool IsIgnoreTargetDef = false;
    bool IsFromBuff = false;
    bool IsDirectlyAttacked = false;  // if true, allies can share the damage, and a part can rebound to the attacker
    bool IsAoe = false;
    bool IsSharedDamage = false;  // if true, this is a share of another ship's damage, and is not shared again
    bool IsCanReboundDamage = false;
    float CritDamageRatio = 0;

    // --- Updated by each step; finally the actual effect
    bool IsTargetKilled = false;
    float Damage = 0;                 // damage that is still to be applied
    float DirectDamage = 0;           // damage of a direct hit, including damage to shields
    float ShieldDamage = 0;           // damage absorbed by shields
    float RealDamage = 0;             // actual change of the hit points
    float RealDamageBeforeBlock = 0;  // damage of a blocked hit; 0 if the hit wasn't blocked

    float TotalDamage() const { return Damage + ShieldDamage; }

    void SetDamage(float damage) {
        Damage = damage;
        SetRealDamage(damage);
    }
    void SetRealDamage(float damage) {
        RealDamage = damage;
        if (IsDirectlyAttacked) DirectDamage = damage;
    }
    void CachaDamageBeforeBlock() { RealDamageBeforeBlock = RealDamage; }
};
