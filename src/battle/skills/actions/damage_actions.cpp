// Actions that deal damage without firing a weapon.
#include "battle/skills/actions/skill_action_base.h"

namespace {

// Nothing lessens it: no defence, no shield, no block, no ally.
void SkillActionFixDamageAndIgnoreAll(ActionRun& run) {
    const auto damage = static_cast<float>(run.row.int_param1);
    for (ShipObject* target : run.targets) {
        DamageInfo hit = run.NewHit(target, damage, true);
        hit.AttackType = AttackType::AtNone;
        hit.IsIgnoreTargetDef = true;
        hit.IsAoe = run.component.IsAoe;
        run.Deal(hit, run.host, {.isIgnoreDamageChange = true});
    }
    run.TryTriggerPassiveOnAttackEnd();
}

const ActionFamily kDamageActions{
    Action(SkillActionType::FixDamageAndIgnoreAll, SkillActionFixDamageAndIgnoreAll),
};

}  // namespace
