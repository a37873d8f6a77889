// Effects of hits and heals on a ship, including death and revival.
#include "battle/battle.h"
#include "config/skill_aura_raw.h"
#include "items/ship_skill_data.h"

namespace {

// Keeps damage within valid limits. Resistances above 1 would make it negative.
float SoundAmount(float amount) { return amount > 0 ? std::min(amount, std::numeric_limits<float>::max()) : 0; }

// The share is a new hit that copies only the attack and damage types, so marks such as IsCritical
// or IsAoe don't pass to the ally. IsSharedDamage makes OnDirectlyHit and TakeDamage skip their
// sharing steps. Without it, two ships that protect each other would pass the same damage back and
// forth.
DamageInfo ShareOf(const DamageInfo& hit, float damage, ShipObject& ally) {
    DamageInfo shared{.AttackType = hit.AttackType,
                      .DamageType = hit.DamageType,
                      .Target = &ally,
                      .IsHit = true,
                      .IsDirectlyAttacked = true,
                      .IsSharedDamage = true};
    shared.SetDamage(damage);
    return shared;
}

bool AttackerHas(const ShipObject* attacker, StateTagType tag) { return attacker && attacker->HasStateTag(tag); }

// Collects only auras of type 1, in the order of the ship's battle skills. EndTeamAura depends on
// this order, because it works with the first id.
std::vector<int> TeamAuraIdsOf(const ShipObject& ship) {
    std::vector<int> ids;
    for (const BattleSkillData* skill : ship.SkillManager().BattleSkills()) {
        const auto* aura = skill->IsAura() ? dynamic_cast<const ShipAuraSkillData*>(&skill->SkillData()) : nullptr;
        if (aura && aura->RawData() && aura->AuraType() == 1) ids.push_back(aura->RawData()->id);
    }
    return ids;
}

}  // namespace

float ShipObject::GetCurrentHp(bool ignoreShield) const {
    return mShipData.GetShipBasicAttribute(Attr::BATTLE_CURRENT_HP) + (ignoreShield ? 0 : GetCurrentShield());
}

// Decreases add up over several calls, and the sign of the value doesn't matter. With HP 1000, a
// limit of 0.5 and an earlier decrease of 400, a value of -200 gives min(500, 600) = 500.
void ShipObject::DecreaseMaxHp(float value) {
    const float limit = SystemConfig::MaxHpDecreasePercentLimit * GetShipAttribute(Attr::HP);
    mShipData.SetShipBasicAttribute(Attr::BATTLE_MAX_HP_DECREASE,
                                    std::min(limit, GetDecreasedMaxHp() + std::abs(value)));
    KeepHpWithinMaximum();
}

// Only takes back earlier decreases, so the maximum can't rise above its undecreased value. After
// a decrease of 300, a value of 500 leaves a decrease of 0. A negative value changes nothing, and
// the current hit points aren't raised.
void ShipObject::IncreaseMaxHp(float value) {
    mShipData.SetShipBasicAttribute(Attr::BATTLE_MAX_HP_DECREASE,
                                    std::max(0.0f, GetDecreasedMaxHp() - std::max(0.0f, value)));
}

// --- Direct hits. Each step returns the remaining damage.

void ShipObject::OnDirectlyHit(DamageInfo& hit, ShipObject* attacker, int skillActionId) {
    // A miss leaves the hit as it is and doesn't count towards the action's total.
    if (!hit.IsHit) return;
    hit.SetDamage(SoundAmount(hit.Damage));
    hit.SetDamage(WithExtraDamageTaken(hit, attacker));
    // Shares from other ships skip these steps, so damage is passed on once at most.
    if (hit.IsDirectlyAttacked && !hit.IsSharedDamage) {
        hit.SetDamage(ShareCritDamage(hit, attacker));
        hit.SetDamage(ShareDamage(hit, attacker));
        hit.SetDamage(WithExtraDamageBeforeDefence(hit, attacker));
    }
    // Defence comes after sharing, because each ally reduces its own share by its own defence in a
    // nested call of OnDirectlyHit. The extra damage added just above is still subject to this
    // ship's defence.
    hit.SetDamage(CalculateTokenDamage(hit, attacker));
    // Must come before the cap, which expects the total to include this hit. Shares and rebounds
    // pass 0 as the action and add nothing.
    if (skillActionId > 0) CountDamageOfAction(skillActionId, hit.Damage);
    hit.SetDamage(CapDamageOfAction(hit));
    TakeHealOrDamage(hit, attacker);
}

// The extra is a fraction of the damage: 0.2 turns 100 into 120, and -1.5 gives 0 instead of a
// negative amount.
float ShipObject::WithExtraDamageTaken(const DamageInfo& hit, ShipObject* attacker) const {
    const float extra = mSkillManager.GetPassiveExtraDamageTakenPercent(attacker, hit);
    return std::abs(extra) > kTiny ? SoundAmount(hit.Damage + extra * hit.Damage) : hit.Damage;
}

// Lets allies take a share of a critical hit's extra damage. Returns the remaining damage.
float ShipObject::ShareCritDamage(const DamageInfo& hit, ShipObject* attacker) {
    const float ratio = hit.CritDamageRatio;
    float left = hit.Damage;
    if (!hit.IsCritical || ratio <= 0) return left;
    for (ShipObject* ally : Without(OwnSide(), this)) {
        const float percent = ally->IsAlive() ? ally->mSkillManager.GetSharedCritDamage() : 0;
        if (percent <= kTiny) continue;
        // Each share is taken from what earlier allies left, and only from the part that the
        // critical hit added, (ratio - 1) / ratio. With damage 200, ratio 2 and two allies at 0.5,
        // the first takes 200 * 0.5 * 0.5 = 50 and the second 150 * 0.5 * 0.5 = 37.5, which leaves
        // 112.5. A ratio of 1 or less would make this part zero or negative, so the plain share is
        // used then.
        const float share = left * percent;
        left = ShareDamageToOtherShip(hit, left, ratio > 1 ? share * (ratio - 1) / ratio : share, *ally, attacker);
    }
    return left;
}

// Lets the caster of the AllyProtection buff take a share of the damage. Returns the remaining damage.
float ShipObject::ShareDamage(const DamageInfo& hit, ShipObject* attacker) {
    const BattleBuff* buff = mBuffManager.GetBuffWithTag(StateTagType::AllyProtection);
    ShipObject* protector = buff ? buff->BuffCater : nullptr;
    // The percentage comes from the passive skill behind the buff, so a buff without one shares
    // nothing. A sunk protector doesn't take a share either.
    if (!protector || !protector->IsAlive() || !buff->RelatedPassiveSkill()) return hit.Damage;
    const float percent = buff->RelatedPassiveSkill()->GetSharedDamage();
    if (percent <= kTiny) return hit.Damage;
    return ShareDamageToOtherShip(hit, hit.Damage, hit.Damage * percent, *protector, attacker);
}

// Hits the ally with a share of the damage, reduced by the ally's defence. Returns the remaining damage.
float ShipObject::ShareDamageToOtherShip(const DamageInfo& hit, float damage, float share, ShipObject& ally,
                                         ShipObject* attacker) {
    DamageInfo shared = ShareOf(hit, share, ally);
    // The ally goes through the full path of a hit, including its own block and shield. What it
    // prevents isn't given back: this ship's damage falls by the whole share in any case.
    ally.OnDirectlyHit(shared, attacker, 0);
    Hub().OnShipHpChanged(&ally, shared, true);
    return SoundAmount(damage - share);
}

// Adds a fixed amount, not a percentage. Without an attacker there is no passive to ask.
float ShipObject::WithExtraDamageBeforeDefence(const DamageInfo& hit, ShipObject* attacker) {
    if (!attacker) return hit.Damage;
    return hit.Damage + attacker->mSkillManager.GetPassiveExtraDamageToAddBeforeResistForCurrentTarget(this);
}

// Sums the hits of one action and starts again from 0 when a different action id arrives. The sum
// uses the damage before the cap, as CapDamageOfAction needs it.
void ShipObject::CountDamageOfAction(int skillActionId, float damage) {
    if (mLastSkillActionId != skillActionId) mLastTotalDirectDamage = 0;
    mLastSkillActionId = skillActionId;
    mLastTotalDirectDamage += SoundAmount(damage);
}

// Limits the total damage of an action to a share of the ship's hit points. Returns the part of the hit within this
// limit.
float ShipObject::CapDamageOfAction(const DamageInfo& hit) const {
    // A share near 0 means that there is no cap. With a cap of 300 and three hits of 200, the
    // totals are 200, 400 and 600, so the hits become 200, 200 - 100 = 100, and 0, which add up to
    // exactly 300.
    const float capShare = GetShipAttribute(Attr::BATTLE_DAMAGE_CAP_BY_MAX_HP);
    const float cap = capShare * mShipData.GetShipBasicAttribute(Attr::HP);
    if (capShare <= kTiny || mLastTotalDirectDamage <= cap) return hit.Damage;
    return std::max(0.0f, hit.Damage - (mLastTotalDirectDamage - cap));
}

bool ShipObject::PreCheckIfWillBeKilled(const DamageInfo& hit, const ShipObject* attacker) const {
    if (HasStateTag(StateTagType::BlockDamage) && attacker && !attacker->HasStateTag(StateTagType::IgnoreBlockDamage))
        return false;
    const float shield = hit.IsIgnoreShield ? 0 : GetCurrentShield();
    // Only a forecast from defence, hit points and shield. It changes nothing on the ship and
    // doesn't consider sharing, the cap per action or the tag Unkillable.
    return CalculateTokenDamage(hit, attacker) > GetShipAttribute(Attr::BATTLE_CURRENT_HP) + shield;
}

// --- Taking damage

void ShipObject::TakeHealOrDamage(DamageInfo& info, ShipObject* source, const TakeOptions& options) {
    // A real damage of 0 tells the caller, who shares this object, that a sunk ship took nothing.
    if (!mIsAlive) return info.SetRealDamage(0);
    info.SetDamage(SoundAmount(info.Damage));
    if (info.IsHeal) TakeHeal(info, source, options.isIgnoreHealExtra);
    else TakeDamage(info, source, options);
}

// The order matters: a block removes the damage before allies can share it, allies take their
// shares before the shield absorbs the rest, and only then do hit points fall. With
// isIgnoreDamageChange, all three reductions are skipped and the full amount reaches the hit
// points.
void ShipObject::TakeDamage(DamageInfo& hit, ShipObject* source, const TakeOptions& options) {
    const bool mayChange = !options.isIgnoreDamageChange;
    if (mayChange && BlocksDamage(hit, source, options.buffSource)) {
        // Must run before the damage is set to 0, which would lose the amount that was blocked.
        hit.CachaDamageBeforeBlock();
        hit.SetDamage(0);
        mShipView->SpawnCommonEffect(CommonEffectType::HIT_ON_BLOCK_DAMAGE);
    }
    if (hit.DamageType == DamageType::DtAcid) mShipView->SpawnCommonEffect(CommonEffectType::ACID_TRIGGERED);
    if (mayChange && hit.IsDirectlyAttacked && !hit.IsSharedDamage) hit.SetDamage(ShareFinalDamage(hit, source));
    if (mayChange && !hit.IsIgnoreShield) DamageShield(hit);
    LoseHp(hit, source, options.buffSource);
    // Runs after LoseHp because it reads the real damage, which is final only then. A ship sunk by
    // the hit still rebounds.
    if (source && (hit.IsDirectlyAttacked || hit.IsCanReboundDamage)) Rebound(hit, *source);
}

// An attacker with the tag IgnoreBlockDamage bypasses the block, except with damage from buffs.
bool ShipObject::BlocksDamage(const DamageInfo& hit, const ShipObject* source, const BattleBuff* buffSource) const {
    // A hit without a source is blocked too, since nobody can bring the tag IgnoreBlockDamage.
    return HasStateTag(StateTagType::BlockDamage) &&
           (hit.IsFromBuff || buffSource || !AttackerHas(source, StateTagType::IgnoreBlockDamage));
}

// Allies with a suitable passive take shares of the damage, bypassing defence and shields. Returns the rest.
float ShipObject::ShareFinalDamage(const DamageInfo& hit, ShipObject* source) {
    // Shares are fractions of the full hit, not of the rest. If an ally takes 0.5 of the first hit
    // and 0.2 of each hit, a hit of 100 gives it 50 and 20 and leaves 30. Shares above 100% in
    // total leave 0.
    float left = hit.Damage;
    const auto shareWith = [&](ShipObject& ally, float percent) {
        DamageInfo shared = ShareOf(hit, hit.Damage * percent, ally);
        left = SoundAmount(left - shared.Damage);
        shared.IsIgnoreShield = true;
        // Goes straight to TakeHealOrDamage, because this ship's defence has already reduced the
        // damage and OnDirectlyHit would apply the ally's as well.
        ally.TakeHealOrDamage(shared, source);
        Hub().OnShipHpChanged(&ally, shared, true);
    };
    for (size_t i = 0; i < OwnSide().size(); ++i) {  // by index, because the list may grow during the loop
        ShipObject& ally = *OwnSide()[i];
        if (&ally == this || !ally.IsAlive()) continue;
        const bool isFirstHit = !mIsTakenDirectDamageThisRound;
        mIsTakenDirectDamageThisRound = true;
        const float ofFirstHit = isFirstHit ? ally.mSkillManager.GetSharedFinalDamageFirstRound() : 0;
        if (ofFirstHit > kTiny) shareWith(ally, ofFirstHit);
        const float ofEachHit = ally.mSkillManager.GetSharedFinalDamage();
        if (ofEachHit > kTiny) {
            shareWith(ally, ofEachHit);
            // The first ally with a share of each hit ends the search, so such shares from several
            // allies don't add up.
            break;
        }
    }
    return left;
}

void ShipObject::DamageShield(DamageInfo& hit) {
    // The buffs write the result into both variables. A hit of 100 on a shield of 30 gives
    // absorbed 30 and left 70. If nothing was absorbed, the hit stays unchanged.
    float left = hit.Damage, absorbed = 0;
    mBuffManager.DamageShield(left, absorbed);
    if (absorbed <= kTiny) return;
    OnShipShieldModified();
    mShipView->SpawnCommonEffect(CommonEffectType::HIT_ON_SHIELD);
    hit.ShieldDamage = absorbed;
    // Not SetDamage, because that would also reduce DirectDamage, which includes the damage to shields.
    hit.Damage = hit.RealDamage = left;
}

void ShipObject::LoseHp(DamageInfo& hit, ShipObject* source, const BattleBuff* buffSource) {
    const float current = GetShipAttribute(Attr::BATTLE_CURRENT_HP);
    // A fleet boss can't die here: its hit points stop at 0, and neither the deadly passive nor
    // OnKilled runs.
    const bool isDeadly = hit.Damage >= current && !mShipData.IsFleetBoss;
    if (isDeadly) {
        TryTriggerPassiveOnDeadlyAttackedBeforeDamage(hit);
        // Cuts off the excess, so a hit of 100 on a ship with 80 hit points counts as 80 in the
        // statistics and for the rebound.
        hit.SetRealDamage(current);
    }
    if (!mIsAlive) return hit.SetRealDamage(0);  // a passive that reacted to this hit has already sunk the ship
    SetCurrentHp(std::max(0.0f, current - hit.Damage));
    mStatisticsInfo.UpdateOnTokenHealOrDamage(hit);
    if (!isDeadly) return;
    // A ship that survives through Unkillable is left with exactly 1 hit point.
    if (CheckIsKilled(source)) OnKilled(hit, source, buffSource);
    else SetCurrentHp(1);
}

void ShipObject::TryTriggerPassiveOnDeadlyAttackedBeforeDamage(const DamageInfo& hit) {
    mSkillManager.TriggerPassiveOnAttackedBeforeDamage(Timing::PassiveTriggerOnDeadlyAttacked, hit);
}

// Unkillable protects only against hits with a known source. Damage without a source kills in
// spite of the tag.
bool ShipObject::CheckIsKilled(const ShipObject* source) const {
    return !HasStateTag(StateTagType::Unkillable) || !source || source->HasStateTag(StateTagType::IgnoreUnkillable);
}

void ShipObject::OnKilled(DamageInfo& hit, ShipObject* source, const BattleBuff* buffSource) {
    if (source) source->Trigger(Timing::PassiveTriggerOnKillTargetByAppointBuff);
    // Must happen before ShipDie, whose death passives may ask for a revival. PendingRevive
    // refuses it once this flag is set. Only direct hits can block a revival.
    if (hit.IsDirectlyAttacked && AttackerHas(source, StateTagType::BlockRevive)) {
        mIsReviveBlocked = true;
        Hint("LOC_BATTLELOG_BLOCK_REVIVE", kBadHint);
    }
    hit.IsTargetKilled = true;
    // For damage from a buff, the buff's caster counts as the killer, while the triggers around
    // this call still go to the source.
    ShipDie(buffSource ? buffSource->BuffCater : source, true);
    if (source && hit.IsCritical) source->Trigger(Timing::PassiveTriggerOnKillTargetByCriDamage);
}

void ShipObject::Rebound(const DamageInfo& hit, ShipObject& source) {
    const float ratio = GetShipAttribute(Attr::REBOUND_DAMAGE_RATIO);
    if (ratio <= 0) return;
    // IsIgnoreTargetDef keeps the returned amount free from the attacker's defence. IsFromBuff
    // lets a damage block on the attacker hold even if this ship has IgnoreBlockDamage.
    DamageInfo back{.Target = &source, .IsHit = true, .IsIgnoreTargetDef = true, .IsFromBuff = true};
    // Uses the real damage: at a ratio of 0.2, a hit of 100 that sinks a ship with 50 hit points
    // returns 10, not 20.
    back.SetDamage(ratio * hit.RealDamage);
    source.OnDirectlyHit(back, this, 0);
    // The damage is credited to the caster of the rebound buff, who may be another ship.
    if (const BattleBuff* buff = mBuffManager.GetBuffWithTag(StateTagType::ReboundDamage); buff && buff->BuffCater)
        buff->BuffCater->mStatisticsInfo.totalDirectDamage += Truncate<uint32_t>(back.Damage);
    Hub().OnShipHpChanged(this, back, true);
}

void ShipObject::TakeHeal(DamageInfo& heal, ShipObject* source, bool isIgnoreHealExtra) {
    // The passive's bonus is a fraction on top of 1. With a bonus of 0.2 and a modifier of 0.5, a
    // heal of 100 becomes 1.2 * 0.5 * 100 = 60. Both factors are skipped for isIgnoreHealExtra.
    const float extra = 1 + (source ? source->mSkillManager.GetPassiveExtraHealForCurrentTarget(this) : 0);
    if (!isIgnoreHealExtra)
        heal.SetDamage(SoundAmount(extra * GetShipAttribute(Attr::HEAL_TOKEN_RES_MODIFIER) * heal.Damage));
    const float current = GetShipAttribute(Attr::BATTLE_CURRENT_HP), most = GetRealMaxHp();
    // Only the part that fits counts as real: at 900 of 1000 hit points, a heal of 150 counts as
    // 100.
    if (current + heal.Damage > most) heal.SetRealDamage(std::max(0.0f, most - current));
    SetCurrentHp(std::min(most, current + heal.Damage));
    mStatisticsInfo.UpdateOnTokenHealOrDamage(heal);
    mShipView->SpawnCommonEffect(CommonEffectType::HEAL_EFFECT);

    // The loops use copies because a passive may change the list of ships. The healed ship is on
    // its own side, so its passives react too.
    for (ShipObject* ally : CopyOf(OwnSide()))
        ally->mSkillManager.TriggerPassiveOnAttackedBeforeDamage(Timing::PassiveTriggerOnTeamHealed, heal);
    if (source) source->mSkillManager.TriggerPassiveOnAttackedBeforeDamage(Timing::PassiveTriggerOnHealTeam, heal);
    for (ShipObject* rival : CopyOf(RivalSide()))
        rival->mSkillManager.TriggerPassiveOnAttackedBeforeDamage(Timing::PassiveTriggerOnRivalHealed, heal);
    OnShipTakeHealListener.Raise(this);
}

// --- After an attack

void ShipObject::TriggerPassiveOnTokenDamageWhenActionEnd(const SharedResult& result,
                                                          const AttackResultPerTarget& taken) {
    using enum PassiveTriggerTiming;
    if (!mIsAlive) return;
    const DamageType type = result && result->Skill ? result->Skill->SkillDamageType() : DamageType::DtNone;
    // Detonation, fire and acid don't count as attacks. Without a result or skill the type is
    // DtNone, which does count.
    const bool isAttack = type != DamageType::DtDetonate && type != DamageType::DtOnFire && type != DamageType::DtAcid;
    const PassiveMoment moment{result, &taken};
    if (taken.IsDirectlyAttacked) Trigger(PassiveTriggerOnAttacked, moment);
    if (taken.CriticalCount > 0) Trigger(PassiveTriggerOnTakenCriticalDamage, moment);
    if (taken.DoesMadeDirectDamage()) Trigger(PassiveTriggerOnTakenDirectDamaged, moment);
    if (taken.TotalRealDamage > 0) Trigger(PassiveTriggerOnTakenDamaged, moment);
    if (taken.TotalRealDamage > 0 && isAttack) Trigger(PassiveTriggerOnOnceAttackAction, moment);
    // The damage before a block counts here, so teammates still react to an attack that was
    // blocked completely, although the ship's own triggers for damage taken above don't fire.
    if (isAttack && std::max(taken.TotalRealDamage, taken.TotalRealDamageBeforeBlock) > 0.000001f)
        TriggerOnAll(OwnSide(), PassiveTriggerOnAppointBuffTeammateAttacked,
                     {.actionResult = result, .sourceShip = this});
}

// --- Death and revival

void ShipObject::ShipDie(ShipObject* killer, bool isTriggerOnDead) {
    // The flag changes first, so a second call, even one from a passive triggered below, does
    // nothing.
    if (!std::exchange(mIsAlive, false)) return;
    SetCurrentHp(0);
    ClearShipStateEffect();
    mShipView->OnShipDie();
    mStatisticsInfo.UpdateOnDead();
    Hub().OnShipDead(this, killer);
    if (isTriggerOnDead) Trigger(Timing::PassiveTriggerOnDead);
    TriggerOnAll(Without(OwnSide(), this), Timing::PassiveTriggerOnAllyDead);
    // Comes last, so a ship that its own death passive has revived counts as living again and
    // keeps its aura.
    EndTeamAura();
}

void ShipObject::EndTeamAura() {
    const std::vector<int> own = TeamAuraIdsOf(*this);
    if (own.empty()) return;
    // The aura stays while another living ship carries it. The search relies on this ship being
    // marked as dead already, or it would find itself.
    for (const ShipObject* ally : Living(OwnSide()))
        if (std::ranges::count(TeamAuraIdsOf(*ally), own[0])) return;
    mGroup.RemoveTeamAura(own[0]);
}

// No killer is reported and the ship's own death passives stay silent, but those of its allies
// still run.
void ShipObject::InstantKill() { ShipDie(nullptr, false); }

bool ShipObject::ShipRevive(float reviveHp, float reviveAction) {
    if (!PendingRevive(reviveHp, reviveAction)) return false;
    OnShipRevive();
    return true;
}

// Only stores the request, and TriggerPendingRevive carries it out later. ShipRevive does both at
// once. A later request replaces an earlier one, and hit points of 0 or less become 1.
bool ShipObject::PendingRevive(float reviveHp, float reviveAction) {
    if (mIsReviveBlocked) return false;
    mReviveHp = reviveHp > 0 ? reviveHp : 1;
    mReviveActionBar = reviveAction;
    return mIsPendingRevive = true;
}

void ShipObject::TriggerPendingRevive() {
    if (mIsPendingRevive) OnShipRevive();
}

void ShipObject::OnShipRevive() {
    using enum PassiveTriggerTiming;
    // Cleared first, so a later TriggerPendingRevive can't revive the ship a second time from the
    // same request.
    mIsPendingRevive = false;
    // Buffs go before the maximum is read below, so the new hit points are limited by the ship's
    // maximum without them.
    mBuffManager.ClearAllBuff();
    // The action bar is a fraction of the full time: 0.5 gives half of it, and 2 is cut to 1.
    SetActionValue(std::clamp(mReviveActionBar, -1.0f, 1.0f) * SystemConfig::MaxTimeToActInBattle);
    SetCurrentHp(std::min(mReviveHp, GetRealMaxHp()));
    // Must be set before the events and triggers below, so that whoever handles them sees a living
    // ship.
    mIsAlive = true;
    mShipView->OnShipRevive();
    Hub().OnShipRevive(this);
    mShipView->SpawnCommonEffect(CommonEffectType::REVIVE_EFFECT);
    SetCurrentSpeedRate(mMoveSpeedRate01);
    mStatisticsInfo.UpdateOnRevive();
    OnShipTakeHealListener.Raise(this);
    for (ShipObject* ship : CopyOf(OwnSide()))
        ship->Trigger(ship == this ? PassiveTriggerOnSelfRevive : PassiveTriggerOnAllyRevive);
    TriggerOnAll(RivalSide(), PassiveTriggerOnRivalRevive, {.sourceShip = this});
}
