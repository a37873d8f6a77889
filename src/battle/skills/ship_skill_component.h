// One step of a skill, which finds targets, checks conditions and starts all its actions at once.
#pragma once

#include <string>

#include "battle/skills/skill_target_selector.h"
#include "battle/skills/skill_use.h"
#include "config/attributes.h"
#include "config/skill_component_raw.h"

class SkillConditionBase;

class ShipSkillComponent {
public:
    ShipSkillComponent(BattleSkillData& skill, const skill_component_raw& row);
    ~ShipSkillComponent();

    const skill_component_raw& ComponentData() const { return mRow; }
    BattleSkillData& Skill() const { return mSkill; }
    const std::vector<std::unique_ptr<SkillConditionBase>>& Conditions() const { return mConditions; }
    const std::vector<std::unique_ptr<SkillActionBase>>& Actions() const { return mActions; }
    bool IsAoe() const { return mIsAoe; }
    bool IsDamageMaker() const { return mIsDamageMaker; }
    const std::string& AttackEffectConfigName() const;  // from the component's row, or if empty, the skill's row
    const std::string& ProjectileConfigName() const;
    BattleSkillAttackRangeType CollectSkillActionsAttackType() const;

    float GetShipAttributeAffect(EnumShipInfoAttr attr) const;
    float GetShipAttributePercentAffect(EnumShipInfoAttr attr) const;

    // Returns false if no action was started.
    bool StartComponent(const std::shared_ptr<SkillUse>& use, Batch& actions);
    void Dispose();

private:
    Ships FindTargets(const SkillUse& use, const ComponentRun* last) const;
    bool CheckConditions(SkillUse& use, ComponentRun& run, const ComponentRun* last) const;

    BattleSkillData& mSkill;
    const skill_component_raw& mRow;
    std::vector<std::unique_ptr<SkillConditionBase>> mConditions;
    std::vector<std::unique_ptr<SkillActionBase>> mActions;
    bool mIsAoe = false, mIsDamageMaker = false;
};
