// Calculations shared by actions that damage, heal and shield.
#pragma once

#include "battle/skills/actions/action_run.h"

// Damage of a skill to one ship, before hit chance, critical hit and defence.
struct SkillDamage {
    float amount = 0;
    BattleSkillStateOnTarget state = BattleSkillStateOnTarget::Normal;
    float extraCriticalRate = 0;  // added to the critical rate, depending on the ships' colours
    bool breaksBlock = false;     // the target blocks damage, but the skill's owner bypasses the block
};

// Includes the effects of colours, both ships' modifiers and a random ±5 %.
SkillDamage RollSkillDamage(ActionRun& run, ShipObject& target);

void RollCritical(DamageInfo& hit, const ShipObject* attacker, float extraRate);

// Limits the buff's damage per turn if the ship has a passive skill with such a limit.
float CappedBuffDamage(float damage, const BattleBuff& buff, const ShipObject& ship);

// Returns the ship's attribute. For Attr::HP, returns GetRealMaxHp() unless the row's bool_param2 is set.
float ReferenceValue(const skill_action_raw& row, const ShipObject& ship, Attr attr);
inline Attr ReferenceAttribute(const skill_action_raw& row) {
    return row.ref_attr_id == 0 ? Attr::HP : Attributes::IntToEnum(row.ref_attr_id);
}
