// The base of enhancements that change an attribute of the host once for each stack. The row's first number names the
// change; a derived struct says what it counts, and when.
#pragma once

#include "battle/skills/enhancements/skill_passive_enhance_base.h"

class StackingEnhancement : public SkillPassiveEnhanceBase {
public:
    float GetShipAttributeAffect(EnumShipInfoAttr attr) const override;
    float GetShipAttributePercentAffect(EnumShipInfoAttr attr) const override;

protected:
    virtual void Start() = 0;  // it has no stacks yet

    // A cap of 0 or less is none. While it is blocked the host is left alone, and gets what it had back afterwards.
    void SetStacks(float count, float cap = 0);
    float Stacks() const { return mStacks; }

private:
    void OnCreate() final;

    float mStacks = 0, mAppliedStacks = 0;
};

// One that also counts anew as soon as a block ends.
class RecountingEnhancement : public StackingEnhancement {
protected:
    virtual void Recount() = 0;

private:
    void OnBlockStateChanged() final;
};
