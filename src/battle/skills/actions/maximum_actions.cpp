// Actions that reduce or restore a ship's maximum hit points.
#include "battle/skills/actions/skill_action_base.h"

namespace {

// Lowers the maximum hit points of targets by a fixed number or by a share of a base, and raises
// them again after heals. The base is either a ship's hit point attribute or the damage the target
// took in an earlier result, and the action type decides which. A target without a usable base is
// left alone rather than cut by 0. Every cut first passes the check in run.IsWeak, while raising
// depends on a chance and on a recorded heal.
std::optional<float> BaseOfMaxHpLoss(const ActionRun& run, const ShipObject* target) {
    using enum SkillActionType;
    const SkillActionType type = run.action.Type();
    if (type == DecreaseMaxHpByMaxHp) {
        // A nonzero int_param5 measures the host, so without a host there is no base and no cut.
        const ShipObject* measured = run.row.int_param5 != 0 ? run.host : target;
        return measured ? std::optional(measured->GetShipAttribute(Attr::HP)) : std::nullopt;
    }
    // Chooses between the whole skill use, the previous action and the trigger. The trigger is the
    // last case and can be null.
    const SkillActionResult* attack = type == DecreaseMaxHpBySkillDmgMade ? run.use.result.get()
                                      : type == DecreaseMaxHpByDmgMade    ? &run.lastResult
                                                                          : run.trigger;
    const AttackResultPerTarget* taken = attack ? attack->AttackResults.PerTargetDamage.Find(target) : nullptr;
    // Needs a record of direct damage to this very target, so a target that only took indirect
    // damage keeps its maximum.
    return taken && taken->DoesMadeDirectDamage() ? std::optional(taken->TotalRealDamage) : std::nullopt;
}

void SkillActionDecreaseMaxHp(ActionRun& run) {
    const float share = run.row.float_param1;
    for (ShipObject* target : run.targets) {
        if (run.IsWeak(target, run.row.bool_param1)) continue;
        // 2000 damage with a share of 0.1 cuts the maximum by 200.
        if (const std::optional<float> base = BaseOfMaxHpLoss(run, target)) CutMaximumOf(*target, *base * share);
    }
}

// Takes the same fixed number from every target and needs no earlier result.
void SkillActionDecreaseMaxHpDirect(ActionRun& run) {
    const float amount = run.row.float_param1;
    for (ShipObject* target : run.targets)
        if (!run.IsWeak(target, run.row.bool_param1)) CutMaximumOf(*target, amount);
}

float LatestHealOn(const ActionRun& run, const ShipObject* ship) {
    const DamageInfo* answered = run.answeredHit;
    // The heal being answered comes first, if it went to this ship. Otherwise the previous
    // action's heals are searched, and a ship without one gets 0.
    if (answered && answered->Target == ship &&
        (answered->DamageType == DamageType::DtHeal || answered->DamageType == DamageType::DtLifeSteal))
        return answered->Damage;
    const float* healed = run.lastResult.HealingResults.PerTargetHeal.Find(ship);
    return healed ? *healed : 0;
}

// Only restores maximum hit points that the target has lost.
void SkillActionIncreaseMaxHpByHeal(ActionRun& run) {
    const float shareOfHeal = run.row.float_param1, chance = run.row.float_param2;
    // One roll decides for all targets together. A chance of 0.3 lets only rolls below 0.3
    // through.
    if (Roll() >= chance) return;
    for (ShipObject* target : run.targets) {
        const float amount = LatestHealOn(run, target) * shareOfHeal;
        // A ship that wasn't healed gets neither the increase nor the hint. A heal of 1500 with a
        // share of 0.2 gives back up to 300.
        if (amount <= 0) continue;
        target->IncreaseMaxHp(amount);
        target->Hint("LOC_BATTLELOG_INCREASE_MAXHP", kGoodHint);
    }
}

// Four types share one function, and BaseOfMaxHpLoss tells them apart. A further type added to it
// would read the trigger's result unless it gets its own case there.
const ActionFamily kMaximumActions{
    Action(SkillActionType::DecreaseMaxHpBySkillDmgMade, SkillActionDecreaseMaxHp),
    Action(SkillActionType::DecreaseMaxHpByDmgMade, SkillActionDecreaseMaxHp),
    Action(SkillActionType::DecreaseMaxHpByMaxHp, SkillActionDecreaseMaxHp),
    Action(SkillActionType::DecreaseMaxHpByTriggerDmg, SkillActionDecreaseMaxHp),
    Action(SkillActionType::DecreaseMaxHpDirect, SkillActionDecreaseMaxHpDirect),
    Action(SkillActionType::IncreaseMaxHpByHeal, SkillActionIncreaseMaxHpByHeal),
};

}  // namespace
