// Base of enhancements that change an attribute of the skill's owner once per stack. int_param1 is the id of the change
// in change_attributes.
#pragma once

#include "battle/skills/enhancements/skill_passive_enhance_base.h"

class StackingEnhancement : public SkillPassiveEnhanceBase {
public:
    float GetShipAttributeAffect(EnumShipInfoAttr attr) const override;
    float GetShipAttributePercentAffect(EnumShipInfoAttr attr) const override;

protected:
    virtual void Start() = 0;

    // A cap of 0 or less means no cap. While the skill is blocked, the stacks have no effect.
    void SetStacks(float count, float cap = 0);
    float Stacks() const { return mStacks; }

private:
    void OnCreate() final;

    float mStacks = 0, mAppliedStacks = 0;
};

// Base of enhancements that recount their stacks when their skill is no longer blocked.
class RecountingEnhancement : public StackingEnhancement {
protected:
    virtual void Recount() = 0;

private:
    void OnBlockStateChanged() final;
};
