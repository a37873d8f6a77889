/*
 * Implements the life of one buff: creation from its row, running down of durations, absorbing of
 * damage, and removal. Durations and shields live in mInstances, and the attribute modifiers are
 * kept in step with the number of instances. The buff never takes itself off the ship; it only
 * reports that it is no longer alive, and its manager removes it. OnRemove reverts the effects,
 * and ReleaseBuff then empties the object without deleting it.
 */
#include "battle/skills/buffs/battle_buff.h"

#include "battle/battle.h"
#include "config/change_attributes_raw.h"
#include "config/l_ship_skills_raw.h"
#include "config/loc.h"

BattleBuff* BattleBuff::CreateBattleBuff(ShipObject* caster, ShipObject& host, const buff_info_raw& row, int duration,
                                         float shieldValue) {
    BattleBuff* buff = Battle().Keep(std::make_unique<BattleBuff>());
    buff->mRawData = &row;
    buff->BuffCater = caster;
    buff->mBuffHost = &host;
    buff->mStartBattleRoundIndex = Battle().CurrentTotalTurnCount();
    buff->mStateTag.Initialize(row.StateTagMask(), row.AntiStateTagMask());
    buff->mIsBuff = row.ContainsStateTag(StateTagType::Buff);
    buff->mIsStacked = row.same_buff_type != 0;
    // A shield value below 1, such as 0.6, gives no shield and is stored as 0. The flag isn't
    // changed later.
    buff->mHasShield = shieldValue >= 1;
    buff->mInstances = {{duration, buff->mStartBattleRoundIndex, buff->mHasShield ? shieldValue : 0}};
    for (const auto* change : RowsOf<change_attributes_raw>(row.change_attributes))
        if (IsAttribute(change->ShipAttrType()))
            buff->mAttrModifierStack.AddAttrModifier(change->ShipAttrType(), change->value, change->IsPercentValue());
    buff->mAttrModifierStack.Enable(host.Data().Attribute());
    return buff;
}

std::string BattleBuff::BuffName() const { return mRawData ? Loc<l_ship_skills_raw>(mRawData->name) : ""; }

std::string BattleBuff::BuffDesc() const { return mRawData ? Loc<l_ship_skills_raw>(mRawData->desc) : ""; }

// The first matching tag wins, so a buff with both Onfire and Acid deals DtOnFire.
DamageType BattleBuff::GetDamageType() const {
    if (HasStateTag(StateTagType::Onfire)) return DamageType::DtOnFire;
    if (HasStateTag(StateTagType::Flooding)) return DamageType::DtFlooding;
    if (HasStateTag(StateTagType::Detonate)) return DamageType::DtDetonate;
    return HasStateTag(StateTagType::Acid) ? DamageType::DtAcid : DamageType::DtNone;
}

bool BattleBuff::IsEqualIdAndTag(int id, int tagId) const {
    return (id <= 0 || id == Id()) && (tagId <= 0 || HasAnyStateTag(MaskOf(tagId)));
}

// Each instance adds the full change: a change of 10 with 3 instances gives 30.
float BattleBuff::GetAttributeValueAffect(EnumShipInfoAttr attr) const {
    if (!mRawData) return 0;
    return InstanceCount() * SumOf(RowsOf<change_attributes_raw>(mRawData->change_attributes),
                                   [=](auto* change) { return change->GetShipAttributeChange(attr); });
}

float BattleBuff::GetAttributePercentAffect(EnumShipInfoAttr attr) const {
    if (!mRawData) return 0;
    return InstanceCount() * SumOf(RowsOf<change_attributes_raw>(mRawData->change_attributes),
                                   [=](auto* change) { return change->GetShipAttributeChangePercent(attr); });
}

void BattleBuff::SetLeftDuration(int duration) {
    if (!mIsStacked) mInstances[0].LeftDuration = duration;
}

bool BattleBuff::ChangeDuration(int duration, int curBattleRoundIndex) {
    bool hasLostShield = false;
    // Runs backwards because RemoveInstanceAt shifts the later instances.
    for (int i = InstanceCount() - 1; i >= 0; --i) {
        BuffInstance& instance = mInstances[i];
        // This skip also holds for increases, not only for the countdown.
        if (instance.StartBattleRoundIndex == curBattleRoundIndex) continue;
        instance.LeftDuration += duration;
        // A buff that doesn't stack keeps its instance even at 0 or less. IsAlive is then false,
        // and the manager removes the buff.
        if (!mIsStacked || instance.LeftDuration > 0) continue;
        hasLostShield |= instance.LeftShieldValue > 0.001f;
        RemoveInstanceAt(i);
    }
    // If the whole buff has ended, its removal updates the shield display, so false is enough
    // here.
    return hasLostShield && IsAlive();
}

bool BattleBuff::TryOverlap(const buff_info_raw& newer, int duration) const {
    if (newer.overlap_type != OverlapType()) return false;
    // Priority comes before duration: priority 5 for 1 turn replaces priority 3 for 9 turns.
    if (mRawData->overlap_priority != newer.overlap_priority)
        return mRawData->overlap_priority < newer.overlap_priority;
    if (LeftDuration() != duration) return LeftDuration() < duration;
    return BuffCater && BuffCater->Data().CurrentActionTurnCount > SaveTurnNum;
}

// At the limit the oldest instances make room. The new one goes to the back, which keeps the order
// that LeftDuration relies on.
void BattleBuff::AddNewInstance(int duration, float shieldValue) {
    while (!mInstances.empty() && InstanceCount() >= SystemConfig::GetOnShipMaxBuffLimit(mIsBuff)) RemoveInstanceAt(0);
    mInstances.push_back({duration, Battle().CurrentTotalTurnCount(), std::max(0.0f, shieldValue)});
    mAttrModifierStack.AddInstance();
}

void BattleBuff::RemoveInstanceAt(int index) {
    mInstances.erase(mInstances.begin() + index);
    mAttrModifierStack.RemoveInstance();
}

float BattleBuff::GetLeftShield() const { return SumOf(mInstances, &BuffInstance::LeftShieldValue); }

void BattleBuff::DamageShield(float& damage, float& shieldDamageMade) {
    if (!mHasShield) return;
    // The newest instance absorbs first. With shields of 50 (older) and 30 (newer), 60 damage
    // breaks the newer one, leaves 20 on the older one and reduces `damage` to 0.
    for (int i = InstanceCount() - 1; i >= 0; --i) {
        BuffInstance& instance = mInstances[i];
        const bool breaks = damage >= instance.LeftShieldValue;
        const float absorbed = breaks ? instance.LeftShieldValue : damage;
        shieldDamageMade += absorbed;
        damage -= absorbed;
        instance.LeftShieldValue -= absorbed;
        // Both ways make IsAlive false once no shield instance is left, which is how the manager
        // notices a broken shield.
        if (breaks && mIsStacked) RemoveInstanceAt(i);
        else if (breaks) instance.LeftDuration = 0;
    }
}

void BattleBuff::TryIncreaseShield(float percent, bool chooseAll, float& totalMax) {
    if (!mHasShield) return;
    std::vector<float*> shields;
    for (int i = InstanceCount() - 1; i >= 0; --i)
        if (mInstances[i].LeftShieldValue > 0) shields.push_back(&mInstances[i].LeftShieldValue);
    if (mIsStacked && !chooseAll && !shields.empty()) shields = {shields[RandomIndex(shields)]};
    // `totalMax` is a budget shared by all shields. With 0.5 and a budget of 80, a shield of 100
    // grows by 50, and a following one of 200 gets the remaining 30 instead of 100.
    for (float* shield : shields) {
        if (totalMax <= 0) return;
        const float growth = std::min(*shield * percent, totalMax);
        *shield += growth;
        totalMax -= growth;
    }
}

void BattleBuff::InitializeRelatedSkill(BattleSkillManager& skillManager) {
    BattleSkillData* skill =
        mRawData->skill_id > 0 ? BattleSkillData::CreateBattleSkill(mRawData->skill_id, &skillManager) : nullptr;
    if (!skill) return;
    mRelatedPassiveSkill = skill->AsPassive();
    // Only passive skills can be tied to a buff; another kind is disposed of at once.
    if (!mRelatedPassiveSkill) return skill->Dispose();
    skill->CasterBuff = this;
    skillManager.AddTempSkill(skill);
}

// Runs a second time from ReleaseBuff if the manager has already removed the buff. By then a stack
// is empty and the skill pointer is null, so neither is undone twice.
void BattleBuff::OnRemove() {
    while (mIsStacked && !mInstances.empty()) RemoveInstanceAt(InstanceCount() - 1);
    if (BattlePassiveSkillData* skill = std::exchange(mRelatedPassiveSkill, nullptr)) {
        skill->SkillManager()->RemoveTempSkill(skill);
        skill->Dispose();
    }
    mAttrModifierStack.Dispose();
}

void BattleBuff::ReleaseBuff() {
    OnRemove();
    mRawData = nullptr;
    BuffCater = mBuffHost = nullptr;
    mStateTag.Release();
}
