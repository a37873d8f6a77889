// A ship in a battle. ship_formulas.cpp contains its formulas, ship_damage.cpp the effects of hits and heals.
#pragma once

#include "battle/records/ship_damage_record.h"
#include "battle/rules/battle_event_controller.h"
#include "battle/rules/battle_ship_data.h"
#include "battle/rules/ship_view.h"
#include "battle/skills/battle_skill_manager.h"
#include "battle/skills/battle_strategy_manager.h"
#include "battle/skills/buffs/battle_buff_manager.h"
#include "config/ship_kinds.h"

struct Asset;

struct TakeOptions {
    BattleBuff* buffSource = nullptr;   // buff that causes the damage or heal
    bool isIgnoreHealExtra = false;     // if true, bonuses and resistances don't change a heal
    bool isIgnoreDamageChange = false;  // if true, the damage can't be blocked, shared or absorbed by shields
};

class ShipObject : public Tracked {
public:
    ShipObject(BattleShipData& data, ShipGroup& group, int slot);
    void Dispose();
    void ResetForSummon();
    void InitOnRoundInit();

    // --- Identity
    BattleShipData& Data() const { return mShipData; }
    const ship_info_raw& Row() const { return mShipData.ShipRawData(); }
    ShipGroup& Group() const { return mGroup; }
    bool IsPlayerSide() const { return mIsPlayerSide; }
    const Ships& OwnSide() const;  // includes sunk ships
    const Ships& RivalSide() const;
    int SlotIndexOnBattleField;
    int ShipInBattleIndex() const { return mInBattleShipIndex; }
    ShipColorAgainstEffectType ColorAgainst(const ShipObject& target) const;
    // sideType: 1 for the player's side, 2 for the enemy's, otherwise both. Empty lists allow all.
    bool CheckCanAffectShipConditions(int sideType, const std::vector<int>& nationLimit,
                                      const std::vector<int>& shipTypeLimit,
                                      const std::vector<int>& shipColorLimit) const;

    BattleSkillManager& SkillManager() const { return mSkillManager; }
    BattleStrategyManager& StrategyManager() { return mStrategyManager; }
    BattleBuffManager& BuffManager() const { return mBuffManager; }
    BattleStatisticsShipDamageRecord& StatisticsInfo() { return mStatisticsInfo; }

    Event<> OnShipShieldChangedListener, OnShipTurnBeginListener;
    Event<ShipObject*> OnShipTakeHealListener;

    void Trigger(PassiveTriggerTiming timing, const PassiveMoment& moment = {}, Batch* batch = nullptr) {
        mSkillManager.TriggerPassiveSkill(timing, moment, batch);
    }
    void Hint(const char* key, BattleInfoTextColorType color);

    // --- State tags from its buffs and passives
    bool HasStateTag(StateTagType tag) const { return HasAnyStateTag(MaskOf(tag)); }
    bool HasAnyStateTag(uint64_t mask) const;
    bool HasAntiStateTag(StateTagType tag) const { return HasAnyAntiStateTagByMask(MaskOf(tag)); }
    bool HasAnyAntiStateTagByMask(uint64_t mask) const;
    bool TryAnyChanceAntiStateTagByMask(uint64_t mask) { return mSkillManager.TryAnyChanceAntiStateTag(mask); }
    bool IsInvisible() const { return HasAnyStateTag(MaskOf(StateTagType::Invisible, StateTagType::PerfectInvisible)); }
    bool TryActionCheck() const;  // false if the ship is stunned, frozen or demoralized
    bool TryTriggerChaos();
    bool TryTriggerTrueChaos();

    // --- Turns
    bool CanUpdateActionBar() const { return mIsAlive; }
    float ActionValue() const { return mShipData.GetShipBasicAttribute(EnumShipInfoAttr::BATTLE_CURRENT_ACTION); }
    void SetActionValue(float value) {
        mShipData.SetShipBasicAttribute(EnumShipInfoAttr::BATTLE_CURRENT_ACTION, value);
    }
    // Returns the change of the action bar.
    float ChangeActionBar(float percentage01, bool changeByCurrentAction, float addBarEnhance);
    float StealActionBar(float percentage01, bool changeByCurrentAction);  // returns the stolen amount
    float CurReducedActionBarValue = 0;
    int curCounterAttackRoundNum = 0;
    bool isCounterAttack = false;  // the ship has counter-attacked in this turn
    void OnShipTurnBegin();
    bool AutoSelectSkillAndTarget() { return mStrategyManager.AutoSelectTarget(); }
    void ClearCurrentActionTurnCount() { mShipData.CurrentActionTurnCount = 0; }
    void UpdateOnTurnEnd();

    // --- Display
    ShipView& View() const { return *mShipView; }
    void LoadShipObject(Callback<void()> onLoaded) { mShipView->Load(std::move(onLoaded)); }
    void UnloadShipObject();
    Asset* LoadObject(const std::string& path) const;  // synchronous; null if missing
    float CurrentSpeedRate() const { return mMoveSpeedRate01; }
    void SetCurrentSpeedRate(float rate);
    void TryAddShipStateEffect(StateTagType tag);  // shows invisibility and acid, ignores other tags
    void TryRemoveShipStateEffect(StateTagType tag);
    void ClearShipStateEffect() { mShipView->ClearStateEffects(); }
    void ShowSelectShipHighlight() { mShipView->AddState(ShipStateEffectType::SelectShipHighlight, false, 0); }
    void HideSelectShipHighlight() { mShipView->RemoveState(ShipStateEffectType::SelectShipHighlight, false, 0); }
    void ShowPendingReviveHint();  // shows the sunk ship as a floating ghost
    void HidePendingReviveHint();

    // --- Formulas, called on the target. The attacker may be null.
    float GetShipAttribute(EnumShipInfoAttr attr) const {
        return IsAttribute(attr) ? mShipData.Attribute().CalculateFinalAttribute(attr) : 0;
    }
    float CalculateShipTypeDamageModifier(const ShipObject* attacker) const;
    float CalculateDamageTypeDamageModifier(DamageType type, const ShipObject* attacker) const;
    float CalculateNatureTypeDamageModifier(SkillNatureType type, const ShipObject* attacker) const;
    float CalculateShipColorTypeDamageModifier(const ShipObject* attacker) const;
    float CalculateShipBossTypeDamageModifier(const ShipObject* attacker) const;
    float CalculateDamageModifier(const ShipObject* attacker) const;
    float CalculateDamageModifierForBless(const ShipObject* attacker) const;
    float CalculateCriticalRate(const ShipObject* attacker, bool ignoreCritRes = false) const;
    float CalculateCriticalDamage(const ShipObject* attacker) const;
    float CalculateShipBossTypeCritDamageModifier(const ShipObject* attacker) const;
    float CalculateHitRate(AttackType type, const ShipObject* attacker, float fixedRate = 1) const;
    float CalculatePlaneDropRate(const ShipObject* attacker) const;
    float CalculateBuffHit(const ShipObject* caster, bool isBuff) const;
    bool CalculateBuffReceive(const ShipObject* caster, bool isBuff) const;  // rolls whether the ship receives the buff
    // Damage after defence. "Token" means "taken".
    float CalculateTokenDamage(const DamageInfo& hit, const ShipObject* attacker) const;

    float GetShipTypeDmgModifier(ShipType type) const;
    float GetShipTypeDmgResModifier(ShipType type) const;
    float GetDamageTypeDmgModifier(DamageType type) const;
    float GetDamageTypeDmgResModifier(DamageType type) const;
    float GetDamageTypeCritModifier(DamageType type) const;
    float GetDamageTypeCritResModifier(DamageType type) const;
    float GetColorTypeDmgModifier(ShipColorType color) const;
    float GetColorTypeDmgResModifier(ShipColorType color) const;
    float GetNatureTypeDmgModifier(SkillNatureType type) const;
    float GetNatureTypeDmgResModifier(SkillNatureType type) const;
    float GetBossTypeDmgModifier(bool isBoss) const;
    float GetBossTypeCritDmgModifier(bool isBoss) const;
    float GetAttackTypeAccModifier(AttackType type) const;
    float GetDamageTypeEvaModifier(AttackType type) const;
    float GetCrit() const { return GetShipAttribute(EnumShipInfoAttr::CRIT); }
    float GetCritRes() const { return GetShipAttribute(EnumShipInfoAttr::CRIT_RES); }
    float GetCritDmg() const { return GetShipAttribute(EnumShipInfoAttr::CRIT_DMG); }
    float GetCritDmgRes() const { return GetShipAttribute(EnumShipInfoAttr::CRIT_DMG_RES); }
    float GetAccuracy(AttackType type) const;
    float GetEvade(AttackType type) const;  // returns the share of the attacker's hit rate that remains after evasion

    // --- Hit points
    bool IsAlive() const { return mIsAlive; }
    float GetCurrentHp(bool ignoreShield = true) const;
    void SetCurrentHp(float hp) { mShipData.SetShipBasicAttribute(EnumShipInfoAttr::BATTLE_CURRENT_HP, hp); }
    float GetCurrentShield() const { return mBuffManager.GetCurrentShield(); }
    void OnShipShieldModified();
    // Returns at least 1, however much the maximum was decreased.
    float GetRealMaxHp() const { return std::max(1.0f, GetShipAttribute(EnumShipInfoAttr::HP) - GetDecreasedMaxHp()); }
    void KeepHpWithinMaximum() {
        if (GetCurrentHp() > GetRealMaxHp()) SetCurrentHp(GetRealMaxHp());
    }
    float GetDecreasedMaxHp() const {
        return mShipData.GetShipBasicAttribute(EnumShipInfoAttr::BATTLE_MAX_HP_DECREASE);
    }
    void ResetDecreasedMaxHp() { mShipData.SetShipBasicAttribute(EnumShipInfoAttr::BATTLE_MAX_HP_DECREASE, 0); }
    void DecreaseMaxHp(float value);
    void IncreaseMaxHp(float value);  // reverts DecreaseMaxHp, at most up to the original maximum

    // --- Hits and heals; damage_info.h describes the steps. These calls update the record to the actual effect.
    void OnDirectlyHit(DamageInfo& hit, ShipObject* attacker, int skillActionId);
    void TakeHealOrDamage(DamageInfo& info, ShipObject* damageSource, const TakeOptions& options = {});
    bool PreCheckIfWillBeKilled(const DamageInfo& hit, const ShipObject* attacker) const;
    void ResetTotalDirectDamageBySingleAttacker() { mLastTotalDirectDamage = mLastSkillActionId = 0; }
    float GetLastTotalDirectDamageBySingleAttacker() const { return mLastTotalDirectDamage; }
    void TriggerPassiveOnTokenDamageWhenActionEnd(const SharedResult& result, const AttackResultPerTarget& taken);
    PerShip<float> DamageResByAttacker;  // resistance to the damage of each attacker in this wave

    // --- Death and revival
    void ShipDie(ShipObject* killer, bool isTriggerOnDead);
    void InstantKill();
    bool CanRevive() const { return !mIsReviveBlocked; }
    bool IsPendingRevive() const { return mIsPendingRevive; }
    bool ShipRevive(float reviveHp, float reviveAction);     // false if revival is blocked
    bool PendingRevive(float reviveHp, float reviveAction);  // delays ShipRevive to the end of the current action
    void TriggerPendingRevive();

private:
    // --- Steps of a direct hit, which return the remaining damage
    float WithExtraDamageTaken(const DamageInfo& hit, ShipObject* attacker) const;
    float ShareCritDamage(const DamageInfo& hit, ShipObject* attacker);
    float ShareDamage(const DamageInfo& hit, ShipObject* attacker);
    float ShareDamageToOtherShip(const DamageInfo& hit, float damage, float share, ShipObject& ally,
                                 ShipObject* attacker);
    float WithExtraDamageBeforeDefence(const DamageInfo& hit, ShipObject* attacker);
    float CapDamageOfAction(const DamageInfo& hit) const;
    float ShareFinalDamage(const DamageInfo& hit, ShipObject* source);

    void CountDamageOfAction(int skillActionId, float damage);
    void TakeDamage(DamageInfo& hit, ShipObject* source, const TakeOptions& options);
    bool BlocksDamage(const DamageInfo& hit, const ShipObject* source, const BattleBuff* buffSource) const;
    void DamageShield(DamageInfo& hit);
    void LoseHp(DamageInfo& hit, ShipObject* source, const BattleBuff* buffSource);
    void TryTriggerPassiveOnDeadlyAttackedBeforeDamage(const DamageInfo& hit);
    bool CheckIsKilled(const ShipObject* source) const;  // for deadly hits; false if the tag Unkillable saves the ship
    void OnKilled(DamageInfo& hit, ShipObject* source, const BattleBuff* buffSource);
    void Rebound(const DamageInfo& hit, ShipObject& source);
    void TakeHeal(DamageInfo& heal, ShipObject* source, bool isIgnoreHealExtra);
    void EndTeamAura();
    void OnShipRevive();
    void PlayMoveAnimation(float fadeTime);

    BattleShipData& mShipData;
    ShipGroup& mGroup;
    const bool mIsPlayerSide;
    int mInBattleShipIndex;
    mutable BattleSkillManager mSkillManager{*this};
    BattleStrategyManager mStrategyManager{*this};
    mutable BattleBuffManager mBuffManager{*this};
    BattleStatisticsShipDamageRecord mStatisticsInfo;
    std::unique_ptr<ShipView> mShipView;

    bool mIsAlive = true, mIsPendingRevive = false, mIsReviveBlocked = false;
    float mReviveHp = 0, mReviveActionBar = 0;
    float mMoveSpeedRate01 = 0;
    bool mIsPlayingPendingReviveEffect = false;
    bool mIsTakenDirectDamageThisRound = false;
    float mLastTotalDirectDamage = 0;  // total damage by the last action that hit this ship
    int mLastSkillActionId = 0;
};
