/*
 * Carries out one step of a skill use. The constructor builds conditions and actions from the
 * config rows that the component's row refers to. StartComponent then appends a ComponentRun to
 * the shared SkillUse, fills it from FindTargets, lets CheckConditions narrow the list and starts
 * the actions, whose results are merged into that run. The next component reads the run through
 * `last`, so the order in which components start matters.
 */
#include "battle/skills/ship_skill_component.h"

#include "battle/battle.h"
#include "battle/skills/actions/skill_action_base.h"
#include "battle/skills/conditions/skill_condition_base.h"

ShipSkillComponent::ShipSkillComponent(BattleSkillData& skill, const skill_component_raw& row)
    : mSkill(skill), mRow(row) {
    using enum TargetType;
    // A target of 0 falls back to the skill's, so a component with 0 under a skill with 3
    // (AllEnemy) is an area component.
    const auto target = TargetType(row.skill_target != 0 ? row.skill_target : skill.Row().skill_target);
    mIsAoe = target == AllEnemy || target == AllTeammate || target == AllTeammateExceptSelf ||
             target == AllOnBattleField || target == AllOnBattleFieldExceptSelf;

    // The factory can return null. Such rows are dropped here, so loops over mConditions need no
    // null check.
    for (const skill_condition_raw* each : RowsOf<skill_condition_raw>(row.skill_condition))
        if (auto condition = SkillConditionBase::CreateSkillCondition(*each, &skill, this, skill.HostShip()))
            mConditions.push_back(std::move(condition));

    for (const skill_action_raw* each : RowsOf<skill_action_raw>(row.skill_action)) {
        if (auto action = SkillActionBase::CreateSkillAction(*each, *this)) mActions.push_back(std::move(action));
        // Read from the row, so the flag is set even if the factory returned no action for it.
        const auto type = SkillActionType(each->type);
        mIsDamageMaker |= type == SkillActionType::NormalAttack || type == SkillActionType::DirectlyDamage;
    }
}

// Defined here because the header only forward-declares SkillConditionBase, and unique_ptr needs
// the complete type to delete it.
ShipSkillComponent::~ShipSkillComponent() = default;

const std::string& ShipSkillComponent::AttackEffectConfigName() const {
    return mRow.attack_effect.empty() ? mSkill.Row().attack_effect : mRow.attack_effect;
}

const std::string& ShipSkillComponent::ProjectileConfigName() const {
    return mRow.projectile_config.empty() ? mSkill.Row().projectile_config : mRow.projectile_config;
}

// Keeps the largest range among the actions, or None without actions. With target AllEnemy,
// actions of None and SingleTarget give MultiTarget, because MergeAttackType raises SingleTarget
// when isMulti is set.
BattleSkillAttackRangeType ShipSkillComponent::CollectSkillActionsAttackType() const {
    const bool isMulti = SkillTargetSelector::IsMultiTarget(TargetType(mRow.skill_target), mRow.random_target_num);
    auto reach = BattleSkillAttackRangeType::None;
    for (const auto& action : mActions)
        reach = SkillTargetSelector::MergeAttackType(reach, action->SkillAttackRangeType(), isMulti);
    return reach;
}

float ShipSkillComponent::GetShipAttributeAffect(EnumShipInfoAttr attr) const {
    return SumOf(mActions, [=](auto& action) { return action->GetShipAttributeAffect(attr); });
}

float ShipSkillComponent::GetShipAttributePercentAffect(EnumShipInfoAttr attr) const {
    return SumOf(mActions, [=](auto& action) { return action->GetShipAttributePercentAffect(attr); });
}

bool ShipSkillComponent::StartComponent(const std::shared_ptr<SkillUse>& use, Batch& actions) {
    // Must be read before emplace_back, after which back() is the new run. `last` and `run` are
    // both used after that, so `components` has to keep references to its elements valid as it
    // grows.
    const ComponentRun* last = use->components.empty() ? nullptr : &use->components.back();
    ComponentRun& run = use->components.emplace_back();
    run.component = this;
    run.IsAoe = last && TargetType(mRow.skill_target) == TargetType::InheritLastComponent ? last->IsAoe : mIsAoe;
    // targetList keeps the ships as found, while conditions may shorten TargetListForActions. A
    // later component can inherit either one.
    run.TargetListForActions = run.targetList = FindTargets(*use, last);
    run.ComponentActionResults.Skill = &mSkill;
    // The run stays in `components` even on failure, so the next component still sees it as its
    // last one.
    if (!CheckConditions(*use, run, last)) return false;
    run.ComponentActionResults.IsConditionsPass = true;
    if (mActions.empty() || run.TargetListForActions.empty()) return false;

    // The stored callback is cleared before it is called, so the same callback cannot run twice
    // for one use.
    std::exchange(use->request.onPassiveTriggerSuccess, nullptr)();
    for (const auto& action : mActions)
        action->Start(use, run, last, Unguarded([&run, done = actions.Join()](const SkillActionResult& result) {
                          // `run` is still valid: it is part of `use`, which the action owns.
                          run.ComponentActionResults.CombineActionResult(result);
                          // Called after the merge, so that whatever it sets off already finds
                          // this action's result in the run.
                          done();
                      }));
    return true;
}

Ships ShipSkillComponent::FindTargets(const SkillUse& use, const ComponentRun* last) const {
    using enum TargetType;
    const auto type = TargetType(mRow.skill_target);
    if (!last && (type == InheritLastComponent || type == LastComponentActionTarget ||
                  type == LastComponentTargetsTeammateExceptTarget)) {
        LogError("Skill : {} component : {}  has no last component !!!", mSkill.Id(), mRow.id);
        return use.SkillTargets;
    }
    switch (type) {
        case InheritSkillInfo:
        case EnemiesWhereHpbelowOneValue: return use.SkillTargets;
        case InheritLastComponent: return last->targetList;
        case LastComponentActionTarget:
        // Unlike LastComponentActionTarget, this type passes the check above without a last
        // component, hence the null test.
        case RandomInTeammateWithDead: return last ? last->TargetListForActions : Ships();
        case LastComponentTargetsTeammateExceptTarget:
            if (last->targetList.empty()) return use.SkillTargets;
            // Picks the living ships on the first target's side that were not targets themselves:
            // with A targeted on a side of A, B and a dead C, only B remains.
            return Where(last->targetList[0]->OwnSide(), [=](ShipObject* ship) {
                return ship->IsAlive() && !std::ranges::count(last->targetList, ship);
            });
        case HitTargetInCurrentSkill: return use.result->HitShips();
        case CriticalHitTargetInCurrentSkill: return use.result->HitShips(true);
        case BuffHitTarget: return use.result->HostsOfAddedBuffs(true);
        case DebuffHitTarget: return use.result->HostsOfAddedBuffs(false);
        case BuffRemovedTarget: return use.result->DispelledBuffsTargets;
        case SourceIsWhereReduceActionBar: {
            // The source is the host of the skill whose result triggered this use. Without drops a
            // null host, which leaves the list empty.
            const SharedResult& trigger = use.request.actionResultForTrigger;
            return trigger && trigger->Skill ? Without({trigger->Skill->HostShip()}, nullptr) : Ships();
        }
        default:
            return SkillTargetSelector::FindSelectedTargetsWithComponentData(mSkill.HostShip(), *this,
                                                                             GamePlay().CurrentSelectedActionTarget);
    }
}

bool ShipSkillComponent::CheckConditions(SkillUse& use, ComponentRun& run, const ComponentRun* last) const {
    if (mConditions.empty()) return true;
    // The list is moved out of the run while conditions work on it, so they must use `targets` and
    // not the run's copy. Evaluation stops at the first condition that refuses or leaves no
    // targets, and the remaining ones are not asked.
    std::optional<Ships> targets = std::move(run.TargetListForActions);
    const bool passes = std::ranges::all_of(mConditions, [&](const auto& condition) {
        return condition->Ask(targets, {}, &use, last) && targets && !targets->empty();
    });
    run.TargetListForActions = std::move(targets).value_or(Ships());
    return passes;
}

void ShipSkillComponent::Dispose() {
    for (const auto& condition : mConditions) condition->Dispose();
    for (const auto& action : mActions) action->Dispose();
}
