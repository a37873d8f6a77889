// One use of a skill. A skill can have several uses at the same time.
#pragma once

#include <deque>

#include "base/tracked.h"
#include "battle/skills/skill_action_result.h"

struct SkillUseRequest {
    std::optional<Ships> targets = std::nullopt;  // if missing, the skill finds its own targets
    ShipObject* selectedTarget = nullptr;         // if null, the target that was selected in this turn
    SharedResult actionResultForTrigger = nullptr;
    std::optional<DamageInfo> damageInfo = std::nullopt;  // the deadly hit, or the heal, that triggered a passive

    bool isCounterAttack = false, isUnionAttack = false;
    bool isTriggeredByCounterAttack = false, isTriggeredByUnionAttack = false;
    float skillDamageModifier = 1;
    int depth = 0;  // length of the chain of skills that triggered this one

    Callback<void()> onPassiveTriggerSuccess = nullptr;  // called once, when the first action starts
};

struct ComponentRun {
    const ShipSkillComponent* component = nullptr;
    Ships targetList;
    Ships TargetListForActions;  // the ships of targetList that meet the conditions of `component`
    bool IsAoe = false;
    SkillActionResult ComponentActionResults;
};

class SkillUse {
public:
    SkillUse(BattleSkillData& skill, SkillUseRequest request);

    BattleSkillData& skill;
    SkillUseRequest request;
    Ships SkillTargets;
    const SharedResult result;            // combined result of all finished components
    std::deque<ComponentRun> components;  // components that were started so far
    bool CanTriggerCriticalCloseup = true;

    void UpdateSkillActionResult(const SkillActionResult& ofComponent) { result->CombineActionResult(ofComponent); }
    void ResetAllSkillStatesAndValues();

    // Damage before hit chance, critical hit and defence.
    float GetSkillDamageForCurrentTarget(ShipObject& target) const;

    // --- Multipliers, which actions set for later actions
    float MultipleValue = 1;
    float GetMultipleValueByTarget(const ShipObject* ship) const;
    void SetMultipleValueByTarget(ShipObject* ship, float value) { mMultipleValueByTarget.Of(ship) = value; }
    void ResetMultipleValue();

    // --- Strong and weak hits. They are not recorded before the skill's first weak hit
    BattleSkillStateOnTarget TryTriggerSkillState(ShipObject* target);
    void UpdateHostSkillState();
    BattleSkillStateOnTarget GetCurrentSkillState(const ShipObject* target) const;
    bool CheckCurrentSkillStateIsWeak(const ShipObject* target, bool ignoreWeakState) const;
    void ResetSkillState() { mStates.clear(); }

private:
    PerShip<float> mMultipleValueByTarget;
    PerShip<BattleSkillStateOnTarget> mStates;
};
