// What a skill does to ships. Most actions are one function, which is their effect:
//
//     void SkillActionSetMultipleByDead(ActionRun& run) { … }      or Task<>, if it waits
//
// One that works out a number at its start is two functions. One that keeps something between its runs, or acts in
// another phase, is a small struct derived from the base.
#pragma once

#include "battle/skills/actions/action_run.h"
#include "battle/skills/actions/skill_action_type.h"
#include "battle/skills/family.h"

class SkillActionBase : public Tracked {
public:
    // Null, and logged, for an unknown type and for a row that contains itself.
    static std::unique_ptr<SkillActionBase> CreateSkillAction(const skill_action_raw& row,
                                                              ShipSkillComponent& component);
    virtual ~SkillActionBase() = default;

    const skill_action_raw& RawData() const { return *mRawData; }
    SkillActionType Type() const { return SkillActionType(mRawData->type); }
    ShipSkillComponent& Component() const { return *mComponentData; }
    BattleSkillData& Skill() const { return mComponentData->Skill(); }
    ShipObject* HostShip() const { return mHostShip; }
    BattleSkillAttackRangeType SkillAttackRangeType() const;

    // It always finishes, once, perhaps within the call. An error in a phase is logged.
    void Start(const std::shared_ptr<SkillUse>& use, const ComponentRun& component, const ComponentRun* lastComponent,
               Callback<void(const SkillActionResult&)> onFinished, bool isSubAction = false);

    virtual float GetShipAttributeAffect(EnumShipInfoAttr) const { return 0; }
    virtual float GetShipAttributePercentAffect(EnumShipInfoAttr) const { return 0; }
    virtual void Dispose() {}  // stop listening here; a run may still be under way

protected:
    virtual void OnCreate() {}  // row, component and host are known

    // --- The phases of a run, in their order
    virtual bool StartAction(ActionRun&) { return true; }  // false: it finishes at once
    virtual Task<> PreAction(ActionRun& run);              // waits the row's first time; the second follows
    virtual Task<> DoAction(ActionRun& run);               // the effect; the third time follows
    virtual Task<> PostActionEnd(ActionRun& run);
    virtual void OnActionFinished(ActionRun&) {}  // the skill has been told already

private:
    Task<> Run(std::shared_ptr<ActionRun> run, Callback<void(const SkillActionResult&)> onFinished);

    const skill_action_raw* mRawData = nullptr;
    ShipSkillComponent* mComponentData = nullptr;
    ShipObject* mHostShip = nullptr;
    std::shared_ptr<ActionRun> mLastRun;  // its shots may still be in the air
};

using ActionFamily = Family<SkillActionBase, SkillActionType>;

ActionFamily::Member Action(SkillActionType type, void (*effect)(ActionRun&));
ActionFamily::Member Action(SkillActionType type, Task<> (*effect)(ActionRun&));
// The first gives the run's value before the row's times pass: a trigger's result may go on changing meanwhile.
ActionFamily::Member Action(SkillActionType type, float (*measure)(const ActionRun&), void (*effect)(ActionRun&));
template <class Struct>
ActionFamily::Member Action(SkillActionType type) {
    return {type, [] { return std::make_unique<Struct>(); }};
}
