// One use of a skill, from its start to its end. A skill may be in several uses at once, and each has its own state.
#pragma once

#include <deque>

#include "base/tracked.h"
#include "battle/skills/skill_action_result.h"

// How a use comes about. Each may be left out.
struct SkillUseRequest {
    std::optional<Ships> targets = std::nullopt;  // without a list the skill picks its own
    ShipObject* selectedTarget = nullptr;         // to pick them around; else the one that was chosen in this turn
    SharedResult actionResultForTrigger = nullptr;
    std::optional<DamageInfo> damageInfo = std::nullopt;  // the deadly hit or the heal that a passive answers

    bool isCounterAttack = false, isUnionAttack = false;
    bool isTriggeredByCounterAttack = false, isTriggeredByUnionAttack = false;
    float skillDamageModifier = 1;
    int depth = 0;  // how many uses wait for this one

    Callback<void()> onPassiveTriggerSuccess = nullptr;  // when the first component starts its actions
};

// What a component has met and done in a use.
struct ComponentRun {
    const ShipSkillComponent* component = nullptr;
    Ships targetList;
    Ships TargetListForActions;  // what its conditions have left of them
    bool IsAoe = false;
    SkillActionResult ComponentActionResults;
};

class SkillUse {
public:
    SkillUse(BattleSkillData& skill, SkillUseRequest request);

    BattleSkillData& skill;
    SkillUseRequest request;
    Ships SkillTargets;
    const SharedResult result;            // of the components that have ended
    std::deque<ComponentRun> components;  // those begun so far
    bool CanTriggerCriticalCloseup = true;

    void UpdateSkillActionResult(const SkillActionResult& ofComponent) { result->CombineActionResult(ofComponent); }
    void ResetAllSkillStatesAndValues();

    // Before hit, critical hit and defence.
    float GetSkillDamageForCurrentTarget(ShipObject& target) const;

    // --- Multipliers, which actions set for those after them
    float MultipleValue = 1;
    float GetMultipleValueByTarget(const ShipObject* ship) const;
    void SetMultipleValueByTarget(ShipObject* ship, float value) { mMultipleValueByTarget.Of(ship) = value; }
    void ResetMultipleValue();

    // --- Strong and weak hits. Nothing is remembered before the first weak one.
    BattleSkillStateOnTarget TryTriggerSkillState(ShipObject* target);
    void UpdateHostSkillState();  // weak, if it was against anybody
    BattleSkillStateOnTarget GetCurrentSkillState(const ShipObject* target) const;
    bool CheckCurrentSkillStateIsWeak(const ShipObject* target, bool ignoreWeakState) const;
    void ResetSkillState() { mStates.clear(); }

private:
    PerShip<float> mMultipleValueByTarget;
    PerShip<BattleSkillStateOnTarget> mStates;
};
