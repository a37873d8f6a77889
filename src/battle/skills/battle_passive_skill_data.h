// A skill that reacts to one kind of event automatically.
#pragma once

#include "battle/skills/battle_skill_data.h"
#include "battle/skills/buffs/battle_state_tag.h"
#include "battle/skills/passive_trigger_timing.h"

// Declaring these two types is enough for the unique_ptr members, as long as the constructor and
// destructor are defined in the .cpp, where both types are complete.
class SkillConditionBase;
class SkillPassiveEnhanceBase;

class BattlePassiveSkillData : public BattleSkillData {
public:
    BattlePassiveSkillData(std::shared_ptr<ShipSkillData> skillData, BattleSkillManager* manager);
    ~BattlePassiveSkillData() override;

    bool CanSelect() const override { return false; }
    PassiveTriggerTiming TriggerTiming() const { return PassiveTriggerTiming(Row().passive_trigger_time); }

    // --- Triggering
    bool CanTrigger(PassiveTriggerTiming timing, const PassiveMoment& moment);
    // Asks the condition about the given ship. Unlike CanTrigger, it doesn't store targets for the
    // later run.
    bool CanTriggerWithTarget(PassiveTriggerTiming timing, ShipObject* target);
    // If passive_action_wait is set in the skill's table row, calls onSkillComplete at once and runs the skill after
    // the current action.
    void TriggerPassive(SharedResult actionResult, Callback<void()> onSkillComplete, ShipObject* triggerTarget);
    // Skips the trigger condition and the waiting, and cancels a pending run.
    void TriggerPassiveOnAttackedBeforeDamageImmediately(PassiveTriggerTiming timing, const DamageInfo& damageInfo);
    bool IsPendingTrigger() const { return mIsPendingTrigger; }
    // If the skill isn't pending, returns false and doesn't call back.
    bool TryTriggerPendingPassive(Callback<void()> onSkillComplete);
    // Clears just the flag. The stored result and target remain until the next pending trigger
    // overwrites them.
    void DropPendingTrigger() { mIsPendingTrigger = false; }
    int CurSkillUseRound = 0;  // the wave in which the skill last had an effect
    bool HaveTriggeredThisRound() const;

    void ChangeCountValue(bool haveRealChange);  // notifies listeners after a change of CurCount

    // --- Values of its enhancements; 0 while blocked
    bool HasPassiveEnhance() const { return !mPassiveEnhanceList.empty(); }
    // The tags stay in mStateTag while the skill is blocked and are merely hidden by this check,
    // so they count again after unblocking without being rebuilt.
    bool HasAnyStateTag(uint64_t mask) const { return !IsBlocked() && mStateTag.HasAnyStateTag(mask); }
    bool HasAnyAntiStateTag(uint64_t mask) const { return !IsBlocked() && mStateTag.HasAnyAntiStateTag(mask); }
    bool TryAnyChanceAntiStateTag(uint64_t mask);
    void UpdateStateTag(uint64_t stateTags, uint64_t antiStateTags) {
        mStateTag.UpdateStateTag(stateTags, antiStateTags);
    }

    // Replaces the sum over the components in BattleSkillData. For a passive skill only the
    // enhancements count, not its components.
    float GetShipAttributeAffect(EnumShipInfoAttr attr) const override;
    float GetShipAttributePercentAffect(EnumShipInfoAttr attr) const override;
    float GetBuffDamageCap(const BattleBuff& buff) const;
    float GetExtraDamageTakenPercent(ShipObject* damageSource, const DamageInfo& damageInfo) const;
    float GetExtraDamagePercent(BattleSkillData* skill, ShipObject* currentTarget) const;
    float GetExtraDamageToAddBeforeResist(ShipObject* currentTarget) const;
    float GetExtraHealPercent() const;
    float GetExtraShieldPercent() const;
    int GetBuffExtraDuration(const BattleBuff& buff) const;
    float GetSharedFinalDamage() const;
    float GetSharedFinalDamageFirstRound() const;
    float GetSharedDamage() const;
    float GetSharedCritDamage() const;
    float GetExtraBuffTriggerRate(const ShipSkillComponent& component) const;
    float GetExtraAura() const;
    float GetEnemyDecayAura() const;

private:
    using Enhancements = std::vector<std::unique_ptr<SkillPassiveEnhanceBase>>;

    // The list that the getters must use instead of mPassiveEnhanceList, as it is empty while the
    // skill is blocked or disposed.
    const Enhancements& InForce() const;
    bool IsReadyFor(PassiveTriggerTiming timing) const;
    std::optional<Ships> TargetsOfTrigger(const SkillActionResult* trigger) const;
    void DoTrigger(SharedResult actionResult, ShipObject* triggerTarget, Callback<void()> onSkillComplete);
    void DoTriggerImmediately(const DamageInfo& damageInfo);
    void OnPassiveTriggerSuccess();
    void OnPassiveTriggeredFinish();
    // Called by SetIsBlocked after a real change, and no longer once the skill is disposed.
    void OnBlockedStateChanged() override;
    void OnDispose() override;

    Enhancements mPassiveEnhanceList;
    BattleStateTag mStateTag;
    // Null if the row names no condition; the skill then triggers whenever it is ready for the
    // timing.
    std::unique_ptr<SkillConditionBase> mTriggerCondition;
    // Written by CanTrigger and read by TargetsOfTrigger for EnemiesWhereHpbelowOneValue, so the
    // check has to come before the run.
    Ships mTargetsOfCondition;

    // While this is set, CanTrigger and CanTriggerWithTarget refuse, so a skill can't be queued
    // twice through them. The two members below have a meaning only as long as it is set.
    bool mIsPendingTrigger = false;
    SharedResult mPendingResult;
    ShipObject* mPendingTarget = nullptr;
};
