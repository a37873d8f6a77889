/*
 * Builds passive and count skills, decides whether an event sets them off, and adds up the values
 * of their enhancements. An event passes through CanTrigger or CanTriggerWithTarget to
 * TriggerPassive, which either runs the skill through DoTrigger or leaves it pending for
 * TryTriggerPendingPassive. DoTrigger turns the result of the triggering skill into targets and
 * calls UseSkill, whose callbacks record the wave and update the buff that gave the skill. The
 * getters read the enhancements through InForce, so a blocked or disposed skill contributes
 * nothing. Count skills use the same class, and their counter decides when they are blocked.
 */
#include "battle/skills/battle_passive_skill_data.h"

#include "battle/battle.h"
#include "battle/skills/conditions/skill_condition_base.h"
#include "battle/skills/enhancements/skill_passive_enhance_base.h"
#include "config/skill_count_info_raw.h"
#include "items/ship_skill_data.h"

BattlePassiveSkillData::BattlePassiveSkillData(std::shared_ptr<ShipSkillData> data, BattleSkillManager* manager)
    : BattleSkillData(std::move(data), manager, BattleSkillType::PassiveSkill) {
    // The count row, if there is one, may replace this list, so the count has to be set up before
    // the enhancements are created.
    const std::vector<int32_t>* enhanceIds = &Row().passive_enhance;
    if (const skill_count_info_raw* count =
            Row().count_id != 0 ? skill_count_info_raw::GetData(Row().count_id) : nullptr) {
        // The presence of a count row makes this a count skill, not the type in the skill's row.
        // The type must be set before OnVirtualBuffUpdate passes the skill on.
        mSkillType = BattleSkillType::Count;
        Count = count->max_value;
        CurCount = count->default_value;
        // A maximum below 1 keeps the enhancements of the skill's own row.
        if (Count >= 1) enhanceIds = &count->passive_enhance;
        // An empty counter starts blocked, the same state that subtracting down to 0 leads to.
        // ChangeCountsOf lifts it when the count is full.
        if (CurCount < 1) SetIsBlocked(true);
        if (manager) manager->OnVirtualBuffUpdate(*this);
    }
    // Without a manager no enhancements are created. With one, HostShip() is the ship of the
    // manager, so it can be dereferenced below.
    if (manager && manager->CheckDependentShip(Row().dependent_ship))
        for (const skill_passive_enhance_raw* row : RowsOf<skill_passive_enhance_raw>(*enhanceIds))
            if (auto enhance = SkillPassiveEnhanceBase::CreatePassiveEnhance(*row, SkillData().Level(), *HostShip()))
                mPassiveEnhanceList.push_back(std::move(enhance));
    for (const auto& enhance : mPassiveEnhanceList) UpdateStateTag(enhance->GetStateTag(), enhance->GetAntiStateTag());

    // The condition is optional, and CanTrigger treats a missing one as met. Unlike the
    // enhancements, it is also created without a manager.
    if (Row().passive_trigger_condition > 0)
        if (const skill_condition_raw* row = skill_condition_raw::GetData(Row().passive_trigger_condition))
            mTriggerCondition = SkillConditionBase::CreateSkillCondition(*row, this, nullptr, HostShip());
}

BattlePassiveSkillData::~BattlePassiveSkillData() = default;

bool BattlePassiveSkillData::IsReadyFor(PassiveTriggerTiming timing) const {
    // Run puts the skill on its base cooldown at each use, so a passive with a base of 2 isn't
    // ready again until those turns have been taken off.
    return timing == TriggerTiming() && CurrentCD < 1 && !IsBlocked() && !IsDisposed();
}

bool BattlePassiveSkillData::CanTrigger(PassiveTriggerTiming timing, const PassiveMoment& moment) {
    if (mIsPendingTrigger || !IsReadyFor(timing)) return false;
    // Run raises this timing for just such skills, those with IsNatureSkill that aren't
    // sub-skills. If they reacted to it, their own start would set them off again.
    if (timing == Timing::PassiveTriggerOnSelfSkillBegin && IsNatureSkill && !IsSubSkill) return false;
    if (!mTriggerCondition) return true;
    // The condition can also name the ships it found. They are kept only if it is met, and
    // TargetsOfTrigger hands them out later; if it names none, the earlier ones stay.
    std::optional<Ships> targets;
    if (!mTriggerCondition->Ask(targets, moment)) return false;
    if (targets) mTargetsOfCondition = std::move(*targets);
    return true;
}

bool BattlePassiveSkillData::CanTriggerWithTarget(PassiveTriggerTiming timing, ShipObject* target) {
    if (mIsPendingTrigger || !IsReadyFor(timing)) return false;
    if (!mTriggerCondition) return true;
    // Here the list is an input: the condition is asked about this one ship. Whatever it does to
    // the list is dropped, and mTargetsOfCondition keeps its value.
    std::optional<Ships> targets = Ships{target};
    return mTriggerCondition->Ask(targets);
}

void BattlePassiveSkillData::TriggerPassive(SharedResult actionResult, Callback<void()> onSkillComplete,
                                            ShipObject* triggerTarget) {
    // A waiting passive runs at once in three cases: pending skills are already being worked off,
    // or its timing is the end of its own turn or of a turn.
    mIsPendingTrigger = Row().passive_action_wait && !GamePlay().IsInTriggeringPendingSkills() &&
                        TriggerTiming() != Timing::PassiveTriggerOnSelfTurnEnd &&
                        TriggerTiming() != Timing::PassiveTriggerOnTurnEnd;
    if (!mIsPendingTrigger) return DoTrigger(std::move(actionResult), triggerTarget, std::move(onSkillComplete));
    // Keeps what DoTrigger will need later. The shared pointer keeps the result alive until then,
    // while the target is a plain pointer that owns nothing.
    mPendingResult = std::move(actionResult);
    mPendingTarget = triggerTarget;
    // The caller goes on immediately. This callback is used up here, and TryTriggerPendingPassive
    // brings its own.
    onSkillComplete();
}

bool BattlePassiveSkillData::TryTriggerPendingPassive(Callback<void()> onSkillComplete) {
    if (!mIsPendingTrigger) return false;
    DoTrigger(std::move(mPendingResult), mPendingTarget, std::move(onSkillComplete));
    // Cleared after DoTrigger has returned, so CanTrigger still refuses events that the skill
    // raises while its run is being started.
    mIsPendingTrigger = false;
    return true;
}

void BattlePassiveSkillData::TriggerPassiveOnAttackedBeforeDamageImmediately(PassiveTriggerTiming timing,
                                                                             const DamageInfo& damageInfo) {
    // With passive_trigger_limit set, the skill works at most once in a wave here. The trigger
    // condition isn't asked on this path.
    if (!IsReadyFor(timing) || (Row().passive_trigger_limit && HaveTriggeredThisRound())) return;
    // This use replaces a pending one, which would otherwise follow as a second run.
    mIsPendingTrigger = false;
    DoTriggerImmediately(damageInfo);
}

void BattlePassiveSkillData::DoTriggerImmediately(const DamageInfo& damageInfo) {
    UseSkill({.damageInfo = damageInfo,
              .onPassiveTriggerSuccess = Guard(this, &BattlePassiveSkillData::OnPassiveTriggerSuccess)});
}

// An empty optional and an empty list differ: with the first, Run lets SkillTargetSelector find
// the targets; with the second, the skill runs without targets. Kinds of target that don't depend
// on the triggering skill take the default case and give the empty optional.
std::optional<Ships> BattlePassiveSkillData::TargetsOfTrigger(const SkillActionResult* trigger) const {
    if (!trigger || !trigger->Skill) return std::nullopt;
    using enum TargetType;
    switch (TargetType(Row().skill_target)) {
        case DamageSource:
        // Without drops a null pointer, so a missing ship becomes an empty list and not a null
        // target.
        case SourceIsWhereReduceActionBar: return Without({trigger->Skill->HostShip()}, nullptr);
        case HitTarget: return trigger->HitShips();
        case BuffHitTarget: return trigger->HostsOfAddedBuffs(true);
        case DebuffHitTarget: return trigger->HostsOfAddedBuffs(false);
        case BuffRemovedTarget: return trigger->DispelledBuffsTargets;
        case RandomInTeammateWithDead: {
            const Ships dead = Where(HostShip()->OwnSide(), IsDead);
            // Picks one dead ship from the host's own side. The empty list is returned first,
            // since there is no index to draw from it.
            return dead.empty() ? dead : Ships{dead[RandomIndex(dead)]};
        }
        case SourceInEnemyWhereReduceActionBar: return Without({trigger->ReduceActionBarInEnemy}, nullptr);
        case EnemiesWhereHpbelowOneValue: return mTargetsOfCondition;
        default: return std::nullopt;
    }
}

void BattlePassiveSkillData::DoTrigger(SharedResult trigger, ShipObject* triggerTarget, Callback<void()> onComplete) {
    // A target given by the caller takes precedence over those derived from the triggering skill.
    SkillUseRequest request{.targets = triggerTarget ? Ships{triggerTarget} : TargetsOfTrigger(trigger.get())};
    request.isTriggeredByUnionAttack = trigger && trigger->IsUnionAttack;
    request.isTriggeredByCounterAttack =
        (trigger && trigger->IsCounterAttack) || (IsPassive() && Row().passive_ignore_counter_attack);
    // The result is moved away here, so the lines that read it have to stay above.
    request.actionResultForTrigger = std::move(trigger);
    request.onPassiveTriggerSuccess = Guard(this, &BattlePassiveSkillData::OnPassiveTriggerSuccess);
    UseSkill(std::move(request), Guard(this, [this, onComplete] {
                 // The caller is told first, and the duration of the buff is updated afterwards.
                 onComplete();
                 OnPassiveTriggeredFinish();
             }));
}

void BattlePassiveSkillData::OnPassiveTriggerSuccess() {
    // Marks the wave as used. HaveTriggeredThisRound, and with it the limit per wave, depends on
    // this value.
    CurSkillUseRound = Battle().CurrentRoundIndex();
    if (IsNatureSkill) Hub().OnShipUseSkill(HostShip(), this, true);
}

void BattlePassiveSkillData::OnPassiveTriggeredFinish() {
    // For a buff whose duration goes by triggers instead of turns, this is the place where it is
    // updated. It is skipped if the host died during the skill.
    if (CasterBuff && CasterBuff->OnlyUpdateDurationOnTriggered() && HostShip()->IsAlive())
        HostShip()->BuffManager().UpdateBuffDuration(CasterBuff);
}

bool BattlePassiveSkillData::HaveTriggeredThisRound() const { return CurSkillUseRound == Battle().CurrentRoundIndex(); }

void BattlePassiveSkillData::ChangeCountValue(bool haveRealChange) {
    if (IsCount() && SkillManager()) {
        Hub().OnShipUseSkill(HostShip(), this, haveRealChange);
        ShipView& view = HostShip()->View();
        view.SetSpecialEffectValue(CurCount, Count);
        // Between the limits the effect stays as it was. With a maximum of 5 it appears at 5,
        // stays through 4 to 1 and goes at 0, in step with the blocking in ChangeCountsOf.
        if (CurCount == 0) view.HideSpecialEffect();
        if (CurCount == Count) view.ShowSpecialEffect();
        SkillManager()->OnVirtualBuffUpdate(*this);
    }
    // Listeners hear of it for plain passives too, not just for count skills.
    OnCountChangeListener.Raise(this);
}

void BattlePassiveSkillData::OnBlockedStateChanged() {
    BattleSkillData::OnBlockedStateChanged();
    for (const auto& enhance : mPassiveEnhanceList) enhance->SetIsBlocked(IsBlocked());
}

void BattlePassiveSkillData::OnDispose() {
    mStateTag.Release();
    // Makes TryTriggerPendingPassive return false, so a disposed skill isn't run from the pending
    // state.
    mIsPendingTrigger = false;
    if (mTriggerCondition) mTriggerCondition->Dispose();
    // The enhancements stay in the list after their end. InForce hides them from the getters,
    // because Dispose sets the flag before it calls OnDispose.
    for (const auto& enhance : mPassiveEnhanceList) {
        enhance->EndLife();
        enhance->Dispose();
    }
}

const BattlePassiveSkillData::Enhancements& BattlePassiveSkillData::InForce() const {
    // Static, because the method returns a reference, which must stay valid after the call.
    static const Enhancements kNone;
    return IsBlocked() || IsDisposed() ? kNone : mPassiveEnhanceList;
}

bool BattlePassiveSkillData::TryAnyChanceAntiStateTag(uint64_t mask) {
    if (InForce().empty() || HaveTriggeredThisRound()) return false;
    // Asks the enhancements in order and stops at the first success, so those behind it don't get
    // to try.
    if (std::ranges::none_of(InForce(), [=](auto& each) { return each->TryAddAntiStateTagWithChance(mask); }))
        return false;
    // Uses the same mark as a normal trigger: one success, or one trigger, rules out further tries
    // in this wave.
    CurSkillUseRound = Battle().CurrentRoundIndex();
    return true;
}

// Values of several enhancements add up: 10 and 5 give 15.
float BattlePassiveSkillData::GetShipAttributeAffect(EnumShipInfoAttr attr) const {
    return SumOf(InForce(), [=](auto& each) { return each->GetShipAttributeAffect(attr); });
}

float BattlePassiveSkillData::GetShipAttributePercentAffect(EnumShipInfoAttr attr) const {
    return SumOf(InForce(), [=](auto& each) { return each->GetShipAttributePercentAffect(attr); });
}

// Caps don't add up. FirstAbove takes the value of a single enhancement, with 1 as its threshold.
float BattlePassiveSkillData::GetBuffDamageCap(const BattleBuff& buff) const {
    return FirstAbove(1, InForce(), [&](auto& each) { return each->GetBuffDamageCap(buff); });
}

float BattlePassiveSkillData::GetExtraDamageTakenPercent(ShipObject* source, const DamageInfo& info) const {
    return SumOf(InForce(), [&](auto& each) { return each->GetExtraDamageTaken(source, info); });
}

float BattlePassiveSkillData::GetExtraDamagePercent(BattleSkillData* skill, ShipObject* target) const {
    return SumOf(InForce(), [=](auto& each) { return each->GetExtraDamage(skill, target); });
}

// Only the largest value counts, so a second enhancement of this kind adds nothing to a stronger
// one.
float BattlePassiveSkillData::GetExtraDamageToAddBeforeResist(ShipObject* target) const {
    return LargestOf(InForce(), [=](auto& each) { return each->GetExtraDamageToAddBeforeResist(target); });
}

float BattlePassiveSkillData::GetExtraHealPercent() const {
    return SumOf(InForce(), &SkillPassiveEnhanceBase::GetExtraHeal);
}

float BattlePassiveSkillData::GetExtraShieldPercent() const {
    return SumOf(InForce(), &SkillPassiveEnhanceBase::GetExtraShield);
}

int BattlePassiveSkillData::GetBuffExtraDuration(const BattleBuff& buff) const {
    return SumOf(InForce(), [&](auto& each) { return each->GetBuffExtraDuration(buff); });
}

// Taken from one enhancement through FirstAbove, whereas GetSharedDamage adds the values up.
float BattlePassiveSkillData::GetSharedFinalDamage() const {
    return FirstAbove(kTiny, InForce(), &SkillPassiveEnhanceBase::GetSharedFinalDamage);
}

float BattlePassiveSkillData::GetSharedFinalDamageFirstRound() const {
    return FirstAbove(kTiny, InForce(), &SkillPassiveEnhanceBase::GetSharedFinalDamageFirstRound);
}

float BattlePassiveSkillData::GetSharedDamage() const {
    return SumOf(InForce(), &SkillPassiveEnhanceBase::GetSharedDamage);
}

float BattlePassiveSkillData::GetSharedCritDamage() const {
    return SumOf(InForce(), &SkillPassiveEnhanceBase::GetSharedCritDamage);
}

float BattlePassiveSkillData::GetExtraBuffTriggerRate(const ShipSkillComponent& component) const {
    return SumOf(InForce(), [&](auto& each) { return each->GetExtraBuffTriggerRate(component); });
}

// Auras of one skill don't stack here: of 10 and 15, the result is 15.
float BattlePassiveSkillData::GetExtraAura() const {
    return LargestOf(InForce(), &SkillPassiveEnhanceBase::GetExtraAura);
}

float BattlePassiveSkillData::GetEnemyDecayAura() const {
    return LargestOf(InForce(), &SkillPassiveEnhanceBase::GetEnemyDecayAura);
}
