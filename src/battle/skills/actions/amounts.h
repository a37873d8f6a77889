// The amounts that several of the actions which hurt, heal and shield work out in the same way.
#pragma once

#include "battle/skills/actions/action_run.h"

// What a skill's damage comes to against one ship, before hit, critical hit and defence.
struct SkillDamage {
    float amount = 0;
    BattleSkillStateOnTarget state = BattleSkillStateOnTarget::Normal;
    float extraCriticalRate = 0;  // by the colours
    bool breaksBlock = false;     // the target blocks damage, and the host ignores that
};

// With the colours, the chance of a strong or weak hit, the modifiers of both ships and a spread of 5 %.
SkillDamage RollSkillDamage(ActionRun& run, ShipObject& target);

// Rolls whether the hit is critical, and multiplies it if so.
void RollCritical(DamageInfo& hit, const ShipObject* attacker, float extraRate);

// A passive of the ship may limit what a buff takes from it in a turn.
float CappedBuffDamage(float damage, const BattleBuff& buff, const ShipObject& ship);

// What a row measures by. Hit points are the maximum as it is now, unless the row's bool_param2 wants it uncut.
float ReferenceValue(const skill_action_raw& row, const ShipObject& ship, Attr attr);
inline Attr ReferenceAttribute(const skill_action_raw& row) {
    return row.ref_attr_id == 0 ? Attr::HP : Attributes::IntToEnum(row.ref_attr_id);
}
