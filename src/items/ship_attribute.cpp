/*
 * Keeps three values per battle attribute (basic, fixed modifier, percent modifier) and combines
 * them when the final value is requested. SetData must come first, since it fills the basic values
 * and clears the modifiers. A ShipAttributeModifierBase adds its value to one of the modifier
 * arrays and counts how often, so that it can subtract the same amount later. A
 * ShipAttributeModifierGroupStack does this for several modifiers at once, one instance per stack.
 * Modifiers keep a plain pointer to the ShipAttribute, which must therefore exist until they are
 * disposed.
 */
#include "items/ship_attribute.h"

#include "config/ship_info_raw.h"
#include "framework/assets/asset_paths.h"

namespace {

// Attributes that are factors, and thus 1 by default.
constexpr EnumShipInfoAttr kFactors[] = {
    EnumShipInfoAttr::DMG_DD_MODIFIER,
    EnumShipInfoAttr::DMG_CA_MODIFIER,
    EnumShipInfoAttr::DMG_BB_MODIFIER,
    EnumShipInfoAttr::DMG_CV_MODIFIER,
    EnumShipInfoAttr::DMG_SW_MODIFIER,
    EnumShipInfoAttr::DMG_COLOR_1_MODIFIER,
    EnumShipInfoAttr::DMG_COLOR_2_MODIFIER,
    EnumShipInfoAttr::DMG_COLOR_3_MODIFIER,
    EnumShipInfoAttr::DMG_COLOR_4_MODIFIER,
    EnumShipInfoAttr::DMG_EXPLOSIVE_MODIFIER,
    EnumShipInfoAttr::DMG_PENETRATION_MODIFIER,
    EnumShipInfoAttr::DMG_TORPEDO_MODIFIER,
    EnumShipInfoAttr::DMG_ENERGY_MODIFIER,
    EnumShipInfoAttr::DMG_MODIFIER,
    EnumShipInfoAttr::DMG_FIRE_MODIFIER,
    EnumShipInfoAttr::DMG_FLOOD_MODIFIER,
    EnumShipInfoAttr::HEAL_MODIFIER,
    EnumShipInfoAttr::HEAL_TOKEN_RES_MODIFIER,
    EnumShipInfoAttr::ACC_BUFF,
    EnumShipInfoAttr::AIR_SUPREMARCY,
    EnumShipInfoAttr::DMG_BOSS_MODIFIER,
    EnumShipInfoAttr::DMG_NON_BOSS_MODIFIER,
    EnumShipInfoAttr::CRIT_DMG_BOSS_MODIFIER,
    EnumShipInfoAttr::CRIT_DMG_NON_BOSS_MODIFIER,
    EnumShipInfoAttr::DMG_MODIFIER_BLESS,
    EnumShipInfoAttr::DMG_MODIFIER_FROM_SKILL,
    EnumShipInfoAttr::ACTION_BAR_ENHANCE,
    EnumShipInfoAttr::COUNTER_ATTACK_RATIO_SCALE,
};

}  // namespace

// Keeps a pointer to the row, so the row must outlive this object. Raises no event, so listeners
// have to read the new values themselves.
void ShipAttribute::SetData(const ship_info_raw& row) {
    mRawData = &row;
    const float basic[] = {row.hp,           row.attack,     row.defense,    row.speed,    row.antiair,
                           row.accuracy,     row.evade,      row.crit,       row.crit_dmg, row.crit_res,
                           row.crit_dmg_res, row.acc_debuff, row.eva_debuff, row.air_evade};
    // The values are copied by position, so they must follow the order of the enum. This checks
    // only their number.
    static_assert(std::size(basic) == Attributes::EnumShipInfoAttrBaseCount);
    mAttributesBasic = {};
    std::copy(std::begin(basic), std::end(basic), mAttributesBasic.begin());
    // With a basic value of 0, a percent modifier would have nothing to multiply.
    for (const EnumShipInfoAttr factor : kFactors) mAttributesBasic[Index(factor)] = 1;
    // Modifiers that are still applied are forgotten here. Dispose them before, or their later
    // revert subtracts from 0.
    mAttributesFixedModifier = {};
    mAttributesPercentModifier = {};
}

std::string ShipAttribute::PrefabPath() const { return GlobalDefine::SHIP_BODY_PREFAB_PATH + mRawData->prefab_name; }

float ShipAttribute::CalculateFinalAttribute(EnumShipInfoAttr attr) const {
    // Basic 100, fixed 20 and percent 0.1 give (100 + 20) * 1.1 = 132.
    return (GetShipBasicAttribute(attr) + GetAttributeFixedModifier(attr)) * (1 + GetAttributePercentModifier(attr));
}

void ShipAttribute::SetShipBasicAttribute(EnumShipInfoAttr attr, float value) {
    mAttributesBasic[Index(attr)] = value;
    OnAttributeChanged(attr);
}

void ShipAttribute::SetAttributeFixedModifier(EnumShipInfoAttr attr, float value) {
    mAttributesFixedModifier[Index(attr)] = value;
    OnAttributeChanged(attr);
}

void ShipAttribute::SetAttributePercentModifier(EnumShipInfoAttr attr, float value) {
    mAttributesPercentModifier[Index(attr)] = value;
    OnAttributeChanged(attr);
}

void ShipAttribute::UpdateAttributeFixedModifier(EnumShipInfoAttr attr, float delta) {
    SetAttributeFixedModifier(attr, GetAttributeFixedModifier(attr) + delta);
}

// Percentages add up: two modifiers of 0.1 give a factor of 1.2, not 1.21.
void ShipAttribute::UpdateAttributePercentModifier(EnumShipInfoAttr attr, float delta) {
    SetAttributePercentModifier(attr, GetAttributePercentModifier(attr) + delta);
}

// Must run after the array is written, because the event passes the newly calculated value.
void ShipAttribute::OnAttributeChanged(EnumShipInfoAttr attr) {
    OnAttributeChangedEvent.Raise(attr, CalculateFinalAttribute(attr));
}

// Applies one instance at once. Dispose before moving to another ShipAttribute, because the count
// doesn't remember where an instance was applied.
void ShipAttributeModifierBase::Enable(ShipAttribute& set) {
    mShipAttr = &set;
    ApplyAttr();
}

void ShipAttributeModifierBase::ApplyAttr() {
    if (!mShipAttr) return;
    Add(Value);
    ++mInstanceCount;
}

void ShipAttributeModifierBase::RevertAttr() {
    if (!mShipAttr || mInstanceCount <= 0) return;
    Add(-Value);
    --mInstanceCount;
}

void ShipAttributeModifierBase::Dispose() {
    while (mShipAttr && mInstanceCount > 0) RevertAttr();
    mShipAttr = nullptr;
}

void ShipAttributeModifierBase::Add(float value) {
    if (IsPercent) mShipAttr->UpdateAttributePercentModifier(AttrId, value);
    else mShipAttr->UpdateAttributeFixedModifier(AttrId, value);
}

// Add all modifiers before Enable. One added later has no ShipAttribute, so AddInstance and
// RemoveInstance have no effect on it.
void ShipAttributeModifierGroupStack::AddAttrModifier(EnumShipInfoAttr attr, float value, bool isPercent) {
    mModifierGroup.emplace_back(attr, value, isPercent);
}

void ShipAttributeModifierGroupStack::Enable(ShipAttribute& set) {
    if (mModifierGroup.empty()) return;
    for (auto& modifier : mModifierGroup) modifier.Enable(set);
    ++mInstanceCount;
}

// Enable already counts as the first stack, so three stacks take Enable and two calls of this.
void ShipAttributeModifierGroupStack::AddInstance() {
    ++mInstanceCount;
    for (auto& modifier : mModifierGroup) modifier.ApplyAttr();
}

void ShipAttributeModifierGroupStack::RemoveInstance() {
    --mInstanceCount;
    for (auto& modifier : mModifierGroup) modifier.RevertAttr();
}

void ShipAttributeModifierGroupStack::Dispose() {
    while (mInstanceCount > 0) RemoveInstance();
    // The modifiers are gone after this, so the group must be filled again before the next Enable.
    mModifierGroup.clear();
}
