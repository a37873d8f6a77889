// Calculations shared by actions that damage, heal and shield.
#pragma once

#include "battle/skills/actions/action_run.h"

// Damage of a skill to one ship, before hit chance, critical hit and defence.
struct SkillDamage {
    float amount = 0;
    BattleSkillStateOnTarget state = BattleSkillStateOnTarget::Normal;
    float extraCriticalRate = 0;  // depends on the colours of attacker and target
    bool breaksBlock = false;     // the target blocks damage, but the host ignores that
};

// Returns the damage with the effects of colours, strong or weak hits, both ships' modifiers and a random ±5 %.
SkillDamage RollSkillDamage(ActionRun& run, ShipObject& target);

// Rolls whether the hit is critical, and if so multiplies the damage.
void RollCritical(DamageInfo& hit, const ShipObject* attacker, float extraRate);

// Returns the buff's damage, limited per turn by passives of the ship.
float CappedBuffDamage(float damage, const BattleBuff& buff, const ShipObject& ship);

// Returns the value of which the row takes a share. For hit points, this is the current maximum, or the original one if
// bool_param2 is set.
float ReferenceValue(const skill_action_raw& row, const ShipObject& ship, Attr attr);
inline Attr ReferenceAttribute(const skill_action_raw& row) {
    return row.ref_attr_id == 0 ? Attr::HP : Attributes::IntToEnum(row.ref_attr_id);
}
