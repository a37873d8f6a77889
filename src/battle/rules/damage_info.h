// One hit or heal on one ship. The way of a hit, from the attack to the hull:
//
//   1. An action rolls it: how strong, whether it meets, whether it is critical. (skills/actions; what the actions
//      have in common is in amounts.h. Weapons hand theirs over when the first bullet arrives: normal_attack.cpp)
//   2. The ship that it meets takes it, step by step from the top of ship_damage.cpp: OnDirectlyHit finds what allies,
//      defence and cap leave of it, TakeDamage what a block and the shields leave, and LoseHp takes that from the hull.
//      What comes from buffs begins with TakeHealOrDamage, and so do heals. What rebounds meets the attacker as a hit
//      of its own, from OnDirectlyHit on.
//   3. The action counts it in its result, and BattleEventController shows it to those who watch.
#pragma once

#include "battle/rules/battle_types.h"
#include "config/skill_kinds.h"

struct DamageInfo {
    // --- What it is. The action says so, and nobody changes it on the way.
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
    bool IsDirectlyAttacked = false;  // only such damage is shared and rebounds
    bool IsAoe = false;
    bool IsSharedDamage = false;      // is not shared again
    bool IsCanReboundDamage = false;  // though it is not direct
    float CritDamageRatio = 0;

    // --- What is left of it after each step, and in the end what it has done
    bool IsTargetKilled = false;
    float Damage = 0;                 // still to be applied
    float DirectDamage = 0;           // of a direct hit: with what shields have taken
    float ShieldDamage = 0;           // what shields have taken
    float RealDamage = 0;             // what the hit points changed by
    float RealDamageBeforeBlock = 0;  // what they would have changed by, had the ship not blocked it

    float TotalDamage() const { return Damage + ShieldDamage; }

    void SetDamage(float damage) {
        Damage = damage;
        SetRealDamage(damage);
    }
    void SetRealDamage(float damage) {
        RealDamage = damage;
        if (IsDirectlyAttacked) DirectDamage = damage;
    }
    void CachaDamageBeforeBlock() { RealDamageBeforeBlock = RealDamage; }  // "Cacha": it keeps it
};
