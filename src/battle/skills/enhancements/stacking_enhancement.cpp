/*
 * Keeps an attribute of the host in line with a number of stacks. OnCreate enables a modifier that
 * is worth 0, then Start lets the subclass count, and SetStacks rescales the modifier.
 */
#include "battle/skills/enhancements/stacking_enhancement.h"

#include "config/change_attributes_raw.h"

void StackingEnhancement::OnCreate() {
    if (!CreateChangeAttributeWithMultiplyValue(Row().int_param1, 0)) return;
    mAttributeModifier->Enable(Host().Data().Attribute());
    Start();
}

float StackingEnhancement::GetShipAttributeAffect(EnumShipInfoAttr attr) const {
    return mChangeAttrValue ? mChangeAttrValue->GetShipAttributeChange(attr) * mStacks : 0;
}

float StackingEnhancement::GetShipAttributePercentAffect(EnumShipInfoAttr attr) const {
    return mChangeAttrValue ? mChangeAttrValue->GetShipAttributeChangePercent(attr) * mStacks : 0;
}

void StackingEnhancement::SetStacks(float count, float cap) {
    mStacks = cap > 0 ? std::min(count, cap) : count;
    // While blocked, only mStacks is updated. mAppliedStacks still describes the modifier, so the
    // next unblocked call notices the difference.
    if (!IsBlocked() && std::exchange(mAppliedStacks, mStacks) != mStacks) ApplyStacks(*mAttributeModifier, mStacks);
}

void RecountingEnhancement::OnBlockStateChanged() {
    // The base first restores the stacks from before the block, then Recount corrects them.
    SkillPassiveEnhanceBase::OnBlockStateChanged();
    if (mAttributeModifier && !IsBlocked()) Recount();
}
