/*
 * Holds the state of one ship during a battle and joins its rules to its display. State tags are
 * looked up in the buffs and the skills together, while the action bar and hit points are stored
 * in the ship data. Visible changes go to the view, which the stage creates along with the ship.
 * Dispose ends only the managers, and UnloadShipObject removes the view separately, so the model
 * can outlast the rules. ResetForSummon prepares the same object, with its view, for another use.
 */
#include "battle/rules/ship_object.h"

#include "battle/battle.h"
#include "config/ship_limitation.h"

namespace {

constexpr float kStateFadeSeconds = 2;

ShipStateEffectType StateEffectOf(StateTagType tag) {
    if (tag == StateTagType::Invisible || tag == StateTagType::PerfectInvisible)
        return ShipStateEffectType::InvisibleShip;
    return tag == StateTagType::Acid ? ShipStateEffectType::AcidShip : ShipStateEffectType::None;
}

}  // namespace

ShipObject::ShipObject(BattleShipData& data, ShipGroup& group, int slot)
    : SlotIndexOnBattleField(slot),
      mShipData(data),
      mGroup(group),
      mIsPlayerSide(group.IsPlayerSide()),
      mInBattleShipIndex(Battle().GetShipIndexInBattle()) {
    // Created in the body, after the initializers, so that the side and index are already set when
    // the stage receives the ship.
    mShipView = Stage().CreateShipView(*this);
}

void ShipObject::Dispose() {
    mSkillManager.Dispose();
    mStrategyManager.Dispose();
    mBuffManager.Dispose();
}

void ShipObject::ResetForSummon() {
    mStatisticsInfo = {};
    mBuffManager.ClearAllBuff();
    mSkillManager.ResetSkills();
    ResetDecreasedMaxHp();
    // Must follow ResetDecreasedMaxHp, because GetRealMaxHp subtracts the decrease: with 5000 HP
    // and an old decrease of 1000, the ship would otherwise return with 4000.
    SetCurrentHp(GetRealMaxHp());
    SetActionValue(0);
    mIsAlive = true;
    mIsPendingRevive = false;
    mInBattleShipIndex = Battle().GetShipIndexInBattle();
    mShipView->PlayAnimation(ShipAnimTypes::IDLE, false);
}

void ShipObject::InitOnRoundInit() {
    DamageResByAttacker.clear();
    mIsTakenDirectDamageThisRound = false;
}

const Ships& ShipObject::OwnSide() const { return mGroup.ShipObjectsOnBattleField(); }

const Ships& ShipObject::RivalSide() const {
    // Static, so that the returned reference stays valid; without a rival group, callers simply
    // loop over an empty list.
    static const Ships kNobody;
    const ShipGroup* rivals = Battle().GetRivalShipGroup(*this);
    return rivals ? rivals->ShipObjectsOnBattleField() : kNobody;
}

ShipColorAgainstEffectType ShipObject::ColorAgainst(const ShipObject& target) const {
    return BattleColorRule::GetColorAgainstType(ShipColorType(Row().color_type),
                                                ShipColorType(target.Row().color_type));
}

bool ShipObject::CheckCanAffectShipConditions(int sideType, const std::vector<int>& nations,
                                              const std::vector<int>& types, const std::vector<int>& colors) const {
    return sideType != (mIsPlayerSide ? 2 : 1) && Admits(nations, Row().nation) && Admits(types, Row().ship_type) &&
           Admits(colors, Row().color_type);
}

void ShipObject::Hint(const char* key, BattleInfoTextColorType color) { Hub().OnShipSkillEffectHint(this, key, color); }

bool ShipObject::HasAnyStateTag(uint64_t mask) const {
    return mBuffManager.HasAnyStateTag(mask) || mSkillManager.HasAnyStateTag(mask);
}

bool ShipObject::HasAnyAntiStateTagByMask(uint64_t mask) const {
    return mBuffManager.HasAnyAntiStateTag(mask) || mSkillManager.HasAnyAntiStateTag(mask);
}

bool ShipObject::TryActionCheck() const {
    return !HasAnyStateTag(MaskOf(StateTagType::Stuned, StateTagType::Freeze, StateTagType::Demoralized));
}

bool ShipObject::TryTriggerChaos() {
    if (!mBuffManager.TryTriggerChaos()) return false;
    mShipView->SpawnCommonEffect(CommonEffectType::CHAOS_TRIGGERED);
    return true;
}

bool ShipObject::TryTriggerTrueChaos() {
    if (!mBuffManager.TryTriggerTrueChaos()) return false;
    mShipView->SpawnCommonEffect(CommonEffectType::TRUE_CHAOS_TRIGGERED);
    return true;
}

float ShipObject::ChangeActionBar(float percentage01, bool changeByCurrentAction, float addBarEnhance) {
    const float full = SystemConfig::MaxTimeToActInBattle, current = ActionValue();
    float share = std::clamp(percentage01, -1.0f, 1.0f);
    if (share < 0) share *= 1 - GetShipAttribute(Attr::BATTLE_ACTION_DECREASE_RES);
    // A bar above full doesn't serve as the base; the change is then a share of the full bar.
    float change = share * (changeByCurrentAction && current <= full ? current : full);
    if (change > 0) change *= addBarEnhance;
    // A loss also takes away what exceeds the full bar. If full is 1000 and the bar 1200, -30%
    // without resistance gives -300 - 200 = -500 and leaves 700.
    if (change < 0 && current > full) change -= current - full;
    if (change < 0) CurReducedActionBarValue = -change;
    SetActionValue(std::max(0.0f, current + change));
    // Comes after the new value is stored, so passives see the raised bar. Losses and zero changes
    // trigger nothing.
    if (change > 0) Trigger(Timing::PassiveTriggerOnSelfActionBarByAdd);
    return change;
}

float ShipObject::StealActionBar(float percentage01, bool changeByCurrentAction) {
    // What exceeds the full bar is lost but not counted as stolen: with full at 1000, taking 30%
    // from 1200 without resistance returns 300 and leaves 700.
    const float full = SystemConfig::MaxTimeToActInBattle, current = std::min(ActionValue(), full);
    const float share =
        std::clamp(percentage01, -1.0f, 1.0f) * (1 - GetShipAttribute(Attr::BATTLE_ACTION_DECREASE_RES));
    // The cap limits the theft to what the bar holds: 30% of a full 1000 taken from a bar of 100
    // yields 100.
    const float amount = std::min(share * (changeByCurrentAction ? current : full), current);
    CurReducedActionBarValue = amount;
    SetActionValue(std::max(0.0f, current - amount));
    return std::abs(amount);
}

void ShipObject::OnShipTurnBegin() {
    ++mShipData.CurrentActionTurnCount;
    mStatisticsInfo.UpdateOnShipAction(mShipData.IsFleetBoss);
    OnShipTurnBeginListener.Raise();
}

void ShipObject::UpdateOnTurnEnd() {
    mSkillManager.UpdateSkillCD();
    mBuffManager.UpdateBuffDuration();
}

void ShipObject::UnloadShipObject() {
    // Raised first, while the view still exists for the listeners.
    Hub().OnShipUnloaded(this);
    mShipView->Dispose();
}

Asset* ShipObject::LoadObject(const std::string& path) const { return Stage().LoadData(path); }

void ShipObject::SetCurrentSpeedRate(float rate) {
    mMoveSpeedRate01 = std::min(rate, 1.0f);
    // For a sunk ship only a rate near zero is passed on, so its wake can end but not start again.
    if (mIsAlive || mMoveSpeedRate01 <= 0.001f) mShipView->OnShipMoveSpeedChanged(mMoveSpeedRate01);
    if (mIsAlive) PlayMoveAnimation(0.1f);
}

void ShipObject::PlayMoveAnimation(float fadeTime) {
    mShipView->PlayFromRandomPoint(mMoveSpeedRate01 > 0.1f ? ShipAnimTypes::MOVE_FORWARD : ShipAnimTypes::IDLE,
                                   fadeTime);
}

void ShipObject::TryAddShipStateEffect(StateTagType tag) {
    if (const auto state = StateEffectOf(tag); state != ShipStateEffectType::None)
        mShipView->AddState(state, true, kStateFadeSeconds);
}

void ShipObject::TryRemoveShipStateEffect(StateTagType tag) {
    if (const auto state = StateEffectOf(tag); state != ShipStateEffectType::None)
        mShipView->RemoveState(state, true, kStateFadeSeconds);
}

void ShipObject::ShowPendingReviveHint() {
    // The exchange makes repeated calls do nothing until HidePendingReviveHint resets the flag.
    if (std::exchange(mIsPlayingPendingReviveEffect, true) || mIsAlive) return;
    mShipView->AddState(ShipStateEffectType::DeadShip, true, 0);
    mShipView->SetPendingReviveEffect(true);
    // SetCurrentSpeedRate starts no animation on a sunk ship, so the ghost's is started here.
    PlayMoveAnimation(0);
}

void ShipObject::HidePendingReviveHint() {
    if (!std::exchange(mIsPlayingPendingReviveEffect, false)) return;
    mShipView->RemoveState(ShipStateEffectType::DeadShip, true, 0);
    mShipView->SetPendingReviveEffect(false);
    // A ship that is still sunk leaves the floating animation and sinks again; a revived one
    // doesn't.
    if (!mIsAlive) mShipView->PlayShipDieAnim();
}

void ShipObject::OnShipShieldModified() {
    OnShipShieldChangedListener.Raise();
    mShipView->OnShipShieldModified(GetCurrentShield());
}
