/*
 * Creates enhancements from their rows and looks after the attribute modifier that some of them
 * own. CreatePassiveEnhance sets row, level and host before it calls OnCreate, where a subclass
 * may create the modifier. Blocking then reverts it, unblocking applies it again, and Dispose
 * takes it back for good.
 */
#include "battle/skills/enhancements/skill_passive_enhance_base.h"

#include "battle/records/battle_info.h"
#include "config/change_attributes_raw.h"

std::unique_ptr<SkillPassiveEnhanceBase> SkillPassiveEnhanceBase::CreatePassiveEnhance(
    const skill_passive_enhance_raw& row, int skillLevel, ShipObject& host) {
    auto enhance = EnhancementFamily::Make(SkillPassiveEnhanceType(row.type), "Passive enhance");
    if (!enhance) return nullptr;
    enhance->mRawData = &row;
    enhance->SkillLevel = skillLevel;
    enhance->mHostShip = &host;
    enhance->OnCreate();
    return enhance;
}

void SkillPassiveEnhanceBase::Dispose() {
    if (mAttributeModifier) mAttributeModifier->Dispose();
}

void SkillPassiveEnhanceBase::SetIsBlocked(bool blocked) {
    // Only a real change reaches the hook, so blocking twice does not revert the attribute twice.
    if (std::exchange(mIsBlocked, blocked) != blocked) OnBlockStateChanged();
}

void SkillPassiveEnhanceBase::OnBlockStateChanged() {
    if (!mAttributeModifier) return;
    if (mIsBlocked) mAttributeModifier->RevertAttr();
    else mAttributeModifier->ApplyAttr();
}

bool SkillPassiveEnhanceBase::CreateChangeAttributeWithMultiplyValue(int id, float multiplyValue) {
    const change_attributes_raw* change = change_attributes_raw::GetData(id);
    // On failure both members stay unset, so callers must stop or check before they use the
    // modifier.
    if (!change || !IsAttribute(change->ShipAttrType())) {
        LogError("Passive enhancement {} names no usable change of an attribute: {}", mRawData->id, id);
        return false;
    }
    mChangeAttrValue = change;
    // This only prepares the modifier; the caller still has to enable it on a ship's attributes.
    mAttributeModifier.emplace(change->ShipAttrType(), change->value * multiplyValue, change->IsPercentValue());
    return true;
}

void SkillPassiveEnhanceBase::ApplyStacks(ShipAttributeModifierBase& modifier, float stacks) const {
    const float amount = modifier.IsPercent ? mChangeAttrValue->GetShipAttributeChangePercent(modifier.AttrId)
                                            : mChangeAttrValue->GetShipAttributeChange(modifier.AttrId);
    // The old amount comes off before the new one is set, so stacks replace each other. At 5 per
    // stack, going from two stacks to three changes 10 to 15, not to 25.
    modifier.RevertAttr();
    modifier.Value = amount * stacks;
    modifier.ApplyAttr();
}

bool SkillPassiveEnhanceBase::IsInBattleMode(int modeType) {
    return modeType == 0 || modeType == Battle().Info().ModeType;
}
