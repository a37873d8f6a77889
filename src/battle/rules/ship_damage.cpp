// What hits and heals do to a ship, up to its death and its revival.
#include "battle/battle.h"
#include "config/skill_aura_raw.h"
#include "items/ship_skill_data.h"

namespace {

// Resistances above 1 turn a damage negative, and rows can make anything of it.
float SoundAmount(float amount) { return amount > 0 ? std::min(amount, std::numeric_limits<float>::max()) : 0; }

bool AttackerHas(const ShipObject* attacker, StateTagType tag) { return attacker && attacker->HasStateTag(tag); }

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

void ShipObject::DecreaseMaxHp(float value) {
    const float limit = SystemConfig::MaxHpDecreasePercentLimit * GetShipAttribute(Attr::HP);
    mShipData.SetShipBasicAttribute(Attr::BATTLE_MAX_HP_DECREASE,
                                    std::min(limit, GetDecreasedMaxHp() + std::abs(value)));
    KeepHpWithinMaximum();
}

void ShipObject::IncreaseMaxHp(float value) {
    mShipData.SetShipBasicAttribute(Attr::BATTLE_MAX_HP_DECREASE,
                                    std::max(0.0f, GetDecreasedMaxHp() - std::max(0.0f, value)));
}

// --- Before a hit is taken

void ShipObject::OnDirectlyHit(DamageInfo& info, ShipObject* attacker, int skillActionId) {
    if (!info.IsHit) return;
    info.SetDamage(SoundAmount(info.Damage));
    if (const float extra = mSkillManager.GetPassiveExtraDamageTakenPercent(attacker, info); std::abs(extra) > kTiny)
        info.SetDamage(SoundAmount(info.Damage + extra * info.Damage));
    if (info.IsDirectlyAttacked && !info.IsSharedDamage) {
        ShareCritDamage(info, attacker);
        ShareDamage(info, attacker, false);
        if (attacker)
            info.SetDamage(info.Damage +
                           attacker->mSkillManager.GetPassiveExtraDamageToAddBeforeResistForCurrentTarget(this));
    }
    CalculateTokenDamage(info, attacker);

    if (skillActionId > 0) {
        if (std::exchange(mLastSkillActionId, skillActionId) != skillActionId) mLastTotalDirectDamage = 0;
        mLastTotalDirectDamage += SoundAmount(info.RealDamage);
    }
    const float capShare = GetShipAttribute(Attr::BATTLE_DAMAGE_CAP_BY_MAX_HP);
    const float cap = capShare * mShipData.GetShipBasicAttribute(Attr::HP);
    if (capShare > kTiny && mLastTotalDirectDamage > cap)
        info.SetDamage(std::max(0.0f, info.Damage - (mLastTotalDirectDamage - cap)));
    TakeHealOrDamage(info, attacker);
}

// Allies take a share of what the critical hit has added.
void ShipObject::ShareCritDamage(DamageInfo& info, ShipObject* source) {
    const float ratio = info.CritDamageRatio;
    if (!info.IsCritical || ratio <= 0) return;
    for (ShipObject* ally : Without(OwnSide(), this)) {
        const float percent = ally->IsAlive() ? ally->mSkillManager.GetSharedCritDamage() : 0;
        if (percent <= kTiny) continue;
        const float share = info.Damage * percent;
        ShareDamageToOtherShip(info, ratio > 1 ? share * (ratio - 1) / ratio : share, *ally, source, false);
    }
}

void ShipObject::ShareDamage(DamageInfo& info, ShipObject* source, bool isFinalDamage) {
    const float base = info.Damage;
    const auto share = [&](ShipObject& ally, float percent) {
        if (percent > kTiny) ShareDamageToOtherShip(info, base * percent, ally, source, isFinalDamage);
        return percent > kTiny;
    };
    if (!isFinalDamage) {
        const BattleBuff* buff = mBuffManager.GetBuffWithTag(StateTagType::AllyProtection);
        if (buff && buff->BuffCater && buff->BuffCater->IsAlive() && buff->RelatedPassiveSkill())
            share(*buff->BuffCater, buff->RelatedPassiveSkill()->GetSharedDamage());
        return;
    }
    for (size_t i = 0; i < OwnSide().size(); ++i) {
        ShipObject& ally = *OwnSide()[i];
        if (&ally == this || !ally.IsAlive()) continue;
        if (!std::exchange(mIsTakenDirectDamageThisRound, true))
            share(ally, ally.mSkillManager.GetSharedFinalDamageFirstRound());
        if (share(ally, ally.mSkillManager.GetSharedFinalDamage())) return;
    }
}

void ShipObject::ShareDamageToOtherShip(DamageInfo& info, float share, ShipObject& ally, ShipObject* source,
                                        bool isFinalDamage) {
    info.SetDamage(SoundAmount(info.Damage - share));
    DamageInfo shared{.AttackType = info.AttackType,
                      .DamageType = info.DamageType,
                      .Target = &ally,
                      .IsHit = true,
                      .IsIgnoreShield = isFinalDamage,
                      .IsSharedDamage = true};
    shared.SetDamage(share, true);
    if (isFinalDamage) ally.TakeHealOrDamage(shared, source);
    else ally.OnDirectlyHit(shared, source, 0);
    Hub().OnShipHpChanged(&ally, shared, true);
}

bool ShipObject::PreCheckIfWillBeKilled(DamageInfo& info, ShipObject* attacker) const {
    CalculateTokenDamage(info, attacker);
    if (HasStateTag(StateTagType::BlockDamage) && attacker && !attacker->HasStateTag(StateTagType::IgnoreBlockDamage)) {
        info.CachaDamageBeforeBlock();
        info.SetDamage(0);
        return false;
    }
    return info.Damage > GetShipAttribute(Attr::BATTLE_CURRENT_HP) + (info.IsIgnoreShield ? 0 : GetCurrentShield());
}

// --- Taking it

void ShipObject::TakeHealOrDamage(DamageInfo& info, ShipObject* source, const TakeOptions& options) {
    if (!mIsAlive) return info.SetRealDamage(0);
    info.SetDamage(SoundAmount(info.Damage));
    if (info.IsHeal) TakeHeal(info, source, options.isIgnoreHealExtra);
    else TakeDamage(info, source, options);
}

void ShipObject::TakeHeal(DamageInfo& info, ShipObject* source, bool isIgnoreHealExtra) {
    const float extra = 1 + (source ? source->mSkillManager.GetPassiveExtraHealForCurrentTarget(this) : 0);
    if (!isIgnoreHealExtra)
        info.SetDamage(SoundAmount(extra * GetShipAttribute(Attr::HEAL_TOKEN_RES_MODIFIER) * info.Damage));
    const float current = GetShipAttribute(Attr::BATTLE_CURRENT_HP), most = GetRealMaxHp();
    if (current + info.Damage > most) info.SetRealDamage(std::max(0.0f, most - current));
    SetCurrentHp(std::min(most, current + info.Damage));
    mStatisticsInfo.UpdateOnTokenHealOrDamage(info);
    mShipView->SpawnCommonEffect(CommonEffectType::HEAL_EFFECT);

    for (ShipObject* ally : CopyOf(OwnSide()))
        ally->mSkillManager.TriggerPassiveOnAttackedBeforeDamage(Timing::PassiveTriggerOnTeamHealed, info);
    if (source) source->mSkillManager.TriggerPassiveOnAttackedBeforeDamage(Timing::PassiveTriggerOnHealTeam, info);
    for (ShipObject* rival : CopyOf(RivalSide()))
        rival->mSkillManager.TriggerPassiveOnAttackedBeforeDamage(Timing::PassiveTriggerOnRivalHealed, info);
    OnShipTakeHealListener.Raise(this);
}

void ShipObject::TakeDamage(DamageInfo& info, ShipObject* source, const TakeOptions& options) {
    const bool mayChange = !options.isIgnoreDamageChange;
    if (mayChange && HasStateTag(StateTagType::BlockDamage) &&
        (info.IsFromBuff || options.buffSource || !AttackerHas(source, StateTagType::IgnoreBlockDamage))) {
        info.CachaDamageBeforeBlock();
        info.SetDamage(0);
        mShipView->SpawnCommonEffect(CommonEffectType::HIT_ON_BLOCK_DAMAGE);
    }
    if (info.DamageType == DamageType::DtAcid) mShipView->SpawnCommonEffect(CommonEffectType::ACID_TRIGGERED);
    if (mayChange && info.IsDirectlyAttacked && !info.IsSharedDamage) ShareDamage(info, source, true);
    if (mayChange && !info.IsIgnoreShield) DamageShield(info);
    LoseHp(info, source, options.buffSource);
    if (source && (info.IsDirectlyAttacked || info.IsCanReboundDamage)) Rebound(info, *source);
}

void ShipObject::DamageShield(DamageInfo& info) {
    float left = info.Damage, absorbed = 0;
    mBuffManager.DamageShield(left, absorbed);
    if (absorbed <= kTiny) return;
    OnShipShieldModified();
    mShipView->SpawnCommonEffect(CommonEffectType::HIT_ON_SHIELD);
    info.SetDamage(left, absorbed);
}

void ShipObject::LoseHp(DamageInfo& info, ShipObject* source, const BattleBuff* buffSource) {
    const float current = GetShipAttribute(Attr::BATTLE_CURRENT_HP);
    const bool isDeadly = info.Damage >= current && !mShipData.IsFleetBoss;
    if (isDeadly) TryTriggerPassiveOnDeadlyAttackedBeforeDamage(info, current);
    if (!mIsAlive) return info.SetRealDamage(0);  // a passive has sunk it meanwhile
    SetCurrentHp(std::max(0.0f, current - info.Damage));
    mStatisticsInfo.UpdateOnTokenHealOrDamage(info);
    if (isDeadly && CheckIsKilled(source)) OnKilled(info, source, buffSource);
}

void ShipObject::TryTriggerPassiveOnDeadlyAttackedBeforeDamage(DamageInfo& info, float currentHp) {
    mSkillManager.TriggerPassiveOnAttackedBeforeDamage(Timing::PassiveTriggerOnDeadlyAttacked, info);
    info.SetRealDamage(currentHp);
}

bool ShipObject::CheckIsKilled(const ShipObject* source) {
    if (!HasStateTag(StateTagType::Unkillable) || !source || source->HasStateTag(StateTagType::IgnoreUnkillable))
        return true;
    SetCurrentHp(1);
    return false;
}

void ShipObject::OnKilled(DamageInfo& info, ShipObject* source, const BattleBuff* buffSource) {
    if (source) source->Trigger(Timing::PassiveTriggerOnKillTargetByAppointBuff);
    if (info.IsDirectlyAttacked && AttackerHas(source, StateTagType::BlockRevive)) {
        mIsReviveBlocked = true;
        Hint("LOC_BATTLELOG_BLOCK_REVIVE", kBadHint);
    }
    info.IsTargetKilled = true;
    ShipDie(buffSource ? buffSource->BuffCater : source, true);
    if (source && info.IsCritical) source->Trigger(Timing::PassiveTriggerOnKillTargetByCriDamage);
}

void ShipObject::Rebound(const DamageInfo& info, ShipObject& source) {
    const float ratio = GetShipAttribute(Attr::REBOUND_DAMAGE_RATIO);
    if (ratio <= 0) return;
    DamageInfo back{.Target = &source, .IsHit = true, .IsIgnoreTargetDef = true, .IsFromBuff = true};
    back.SetDamage(ratio * info.RealDamage, false);
    source.OnDirectlyHit(back, this, 0);
    if (const BattleBuff* buff = mBuffManager.GetBuffWithTag(StateTagType::ReboundDamage); buff && buff->BuffCater)
        buff->BuffCater->mStatisticsInfo.totalDirectDamage += Truncate<uint32_t>(back.Damage);
    Hub().OnShipHpChanged(this, back, true);
}

void ShipObject::TriggerPassiveOnTokenDamageWhenActionEnd(const SharedResult& result,
                                                          const AttackResultPerTarget& taken) {
    using enum PassiveTriggerTiming;
    if (!mIsAlive) return;
    const DamageType type = result && result->Skill ? result->Skill->SkillDamageType() : DamageType::DtNone;
    const bool isAttack = type != DamageType::DtDetonate && type != DamageType::DtOnFire && type != DamageType::DtAcid;
    const PassiveMoment moment{result, &taken};
    if (taken.IsDirectlyAttacked) Trigger(PassiveTriggerOnAttacked, moment);
    if (taken.CriticalCount > 0) Trigger(PassiveTriggerOnTakenCriticalDamage, moment);
    if (taken.DoesMadeDirectDamage()) Trigger(PassiveTriggerOnTakenDirectDamaged, moment);
    if (taken.TotalRealDamage > 0) Trigger(PassiveTriggerOnTakenDamaged, moment);
    if (taken.TotalRealDamage > 0 && isAttack) Trigger(PassiveTriggerOnOnceAttackAction, moment);
    if (isAttack && std::max(taken.TotalRealDamage, taken.TotalRealDamageBeforeBlock) > 0.000001f)
        TriggerOnAll(OwnSide(), PassiveTriggerOnAppointBuffTeammateAttacked,
                     {.actionResult = result, .sourceShip = this});
}

// --- Death and revival

void ShipObject::ShipDie(ShipObject* killer, bool isTriggerOnDead) {
    if (!std::exchange(mIsAlive, false)) return;
    SetCurrentHp(0);
    ClearShipStateEffect();
    mShipView->OnShipDie();
    mStatisticsInfo.UpdateOnDead();
    Hub().OnShipDead(this, killer);
    if (isTriggerOnDead) Trigger(Timing::PassiveTriggerOnDead);
    TriggerOnAll(Without(OwnSide(), this), Timing::PassiveTriggerOnAllyDead);
    EndTeamAura();
}

void ShipObject::EndTeamAura() {
    const std::vector<int> own = TeamAuraIdsOf(*this);
    if (own.empty()) return;
    for (const ShipObject* ally : Living(OwnSide()))
        if (std::ranges::count(TeamAuraIdsOf(*ally), own[0])) return;
    mGroup.RemoveTeamAura(own[0]);
}

void ShipObject::InstantKill() { ShipDie(nullptr, false); }

bool ShipObject::ShipRevive(float reviveHp, float reviveAction) {
    if (!PendingRevive(reviveHp, reviveAction)) return false;
    OnShipRevive();
    return true;
}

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
    mIsPendingRevive = false;
    mBuffManager.ClearAllBuff();
    SetActionValue(std::clamp(mReviveActionBar, -1.0f, 1.0f) * SystemConfig::MaxTimeToActInBattle);
    SetCurrentHp(std::min(mReviveHp, GetRealMaxHp()));  // the maximum may have gone with the buffs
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
