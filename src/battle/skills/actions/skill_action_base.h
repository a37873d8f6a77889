// An effect of a skill on ships. Most actions are one function:
//
//     void SkillActionSetMultipleByDead(ActionRun& run) { … }      or Task<>, if it waits
//
// Some actions have a second function, which calculates a value at the start. Others are small structs derived from
// SkillActionBase, for example to keep state between runs.
#pragma once

#include "battle/skills/actions/action_run.h"
#include "battle/skills/actions/skill_action_type.h"
#include "battle/skills/family.h"

class SkillActionBase : public Tracked {
public:
    // For unknown types and for rows that refer to themselves, logs an error and returns null.
    static std::unique_ptr<SkillActionBase> CreateSkillAction(const skill_action_raw& row,
                                                              ShipSkillComponent& component);
    virtual ~SkillActionBase() = default;

    const skill_action_raw& RawData() const { return *mRawData; }
    SkillActionType Type() const { return SkillActionType(mRawData->type); }
    ShipSkillComponent& Component() const { return *mComponentData; }
    BattleSkillData& Skill() const { return mComponentData->Skill(); }
    ShipObject* HostShip() const { return mHostShip; }
    BattleSkillAttackRangeType SkillAttackRangeType() const;

    // Calls onFinished exactly once, perhaps within the call.
    void Start(const std::shared_ptr<SkillUse>& use, const ComponentRun& component, const ComponentRun* lastComponent,
               Callback<void(const SkillActionResult&)> onFinished, bool isSubAction = false);

    virtual float GetShipAttributeAffect(EnumShipInfoAttr) const { return 0; }
    virtual float GetShipAttributePercentAffect(EnumShipInfoAttr) const { return 0; }
    virtual void Dispose() {}  // remove listeners here, but keep all data, because the action may still be running

protected:
    virtual void OnCreate() {}  // called after row, component and owner are set

    // --- The phases of a run, in order
    virtual bool StartAction(ActionRun&) { return true; }  // return false to finish at once
    virtual Task<> PreAction(ActionRun& run);              // waits pre_action_time; then Run waits action_time
    virtual Task<> DoAction(ActionRun& run);               // applies the effect; then Run waits post_action_time
    virtual Task<> PostActionEnd(ActionRun& run);
    virtual void OnActionFinished(ActionRun&) {}  // called after the action has reported its result

private:
    Task<> Run(std::shared_ptr<ActionRun> run, Callback<void(const SkillActionResult&)> onFinished);

    const skill_action_raw* mRawData = nullptr;
    ShipSkillComponent* mComponentData = nullptr;
    ShipObject* mHostShip = nullptr;
};

using ActionFamily = Family<SkillActionBase, SkillActionType>;

ActionFamily::Member Action(SkillActionType type, void (*effect)(ActionRun&));
ActionFamily::Member Action(SkillActionType type, Task<> (*effect)(ActionRun&));
// `measure` calculates ActionRun::value at the start of the action, and `effect` uses it later.
ActionFamily::Member Action(SkillActionType type, float (*measure)(const ActionRun&), void (*effect)(ActionRun&));
template <class Struct>
ActionFamily::Member Action(SkillActionType type) {
    return {type, [] { return std::make_unique<Struct>(); }};
}
