// The skills of one ship: which it has, which is chosen, and what its passives make of moments and formulas.
#pragma once

#include <span>

#include "battle/skills/battle_passive_skill_data.h"

struct fleet_pvp_aura_raw;

// Shows the count of a skill among the ship's buffs.
struct VirtualBuff {
    int BuffId = 0;  // the skill's
    std::string IconPathRaw;
    std::string NameKey;
    int LeftDuration = 0;  // the count

    std::string BuffName() const;
};

class BattleSkillManager : public Tracked {
public:
    using Skills = std::vector<BattleSkillData*>;

    explicit BattleSkillManager(ShipObject& hostShip) : mHostShip(hostShip) {}
    ShipObject& HostShip() const { return mHostShip; }
    void Dispose();

    // --- Which it has
    void InitializeSkills();  // when all ships of its side stand
    void AddSkill(std::shared_ptr<ShipSkillData> skillData, bool isNatureSkill);
    void AddSkill(BattleSkillData* skill);
    void AddForeignSkills(std::span<const int> skillIds);  // at level 1
    void AddFleetAuraSkill(const std::vector<fleet_pvp_aura_raw*>& auraList, bool isPlayerGroup);
    void AddTempSkill(BattleSkillData* skill);
    void RemoveSkill(BattleSkillData* skill);
    void RemoveTempSkill(BattleSkillData* skill);
    bool CheckDependentShip(int shipId) const;
    bool HasPassiveSkillById(int skillId) const;
    std::vector<int> GetAllOverrideSkills() const;
    void DisableOverrideSkill(const std::vector<int>& excludeList);

    const Skills& BattleSkills() const { return mSkillDataList; }  // without the temporary ones
    BattleSkillData* DefaultSkill() const { return mDefaultSkill; }
    BattleSkillData* GetSkillAt(int index) const;  // from 1
    std::vector<int> ForbidSkills;                 // for the strategy

    // --- The chosen one
    BattleSkillData* CurrentSelectedSkill() const { return mCurrentSelectedSkill; }
    void SetCurrentSkill(BattleSkillData* skill, bool ignoreInvisible = false);
    void UpdatePossibleTargets(bool ignoreInvisible);
    Ships FindPossibleTargets(const BattleSkillData& skill, bool ignoreInvisible) const;
    const Ships& PossibleTargetsForCurrentSkill() const { return mPossibleTargets; }
    bool IsPossibleTarget(const ShipObject* target) const;
    void ShowSkillPossibleTargetsHint();

    // --- Cooldowns, blocks and counts
    Event<> OnSkillCdChangedListener;
    Event<BattleSkillData*> OnSkillEndListener;
    Event<const VirtualBuff&> OnUpdateVirtualBuffListener, OnRemoveVirtualBuffListener;

    void UpdateSkillCD();
    struct CdChange {
        int skillCount = 0, turns = 0;
    };
    // Of the skill with this id, else of so many at random, else of all.
    CdChange ChangeSkillCd(int changeValue, int randomSkillCount, int skillId);
    void ResetSkills();
    void OnSkillCdChanged() { OnSkillCdChangedListener.Raise(); }
    void OnBattleSkillEnd(BattleSkillData* skill) { OnSkillEndListener.Raise(skill); }
    void SetActiveSkillsBlockState(bool blocked);
    void SetPassiveSkillsBlockState(bool blocked);
    void ResetCountOnEndTurn();  // of a wave
    void OnVirtualBuffUpdate(const BattleSkillData& skill);
    const std::vector<VirtualBuff>& GetAllVirtualBuffList() const { return mAllVirtualBuffList; }

    // --- Moments. The skills that start join the batch, if there is one. A sunk ship answers only its own death.
    void TriggerPassiveSkill(PassiveTriggerTiming timing, const PassiveMoment& moment = {}, Batch* batch = nullptr);
    void TriggerPassiveOnAttackedBeforeDamage(PassiveTriggerTiming timing, const DamageInfo& damageInfo);
    bool HasPendingPassiveSkills() const { return !mPendingTriggerSkills.empty(); }
    Task<> TriggerPendingPassiveSkills();  // one after another
    bool CanFirstAttack() const;

    // --- What the formulas ask
    float GetPassiveExtraDamagePercentForCurrentTarget(ShipObject* target, BattleSkillData* skill) const;
    float GetPassiveExtraDamageToAddBeforeResistForCurrentTarget(ShipObject* target) const;
    float GetPassiveExtraDamageTakenPercent(ShipObject* damageSource, const DamageInfo& damageInfo) const;
    float GetPassiveExtraHealForCurrentTarget(ShipObject* target) const;
    float GetPassiveExtraShieldForCurrentTarget(ShipObject* target) const;
    float GetPassiveBuffDamageCap(const BattleBuff* buff) const;  // up to 1 it is none
    float GetSharedFinalDamage() const;
    float GetSharedFinalDamageFirstRound() const;
    float GetSharedCritDamage() const;
    float GetExtraBuffTriggerRate(const ShipSkillComponent* component) const;
    float GetExtraAura() const;
    float GetEnemyDecayAura() const;
    bool HasAnyStateTag(uint64_t mask) const;
    bool HasAnyAntiStateTag(uint64_t mask) const;
    bool TryAnyChanceAntiStateTag(uint64_t mask);
    void TryExtendBuffDuration(BattleBuff* buff);

    // --- What its skills add to an attribute, for whoever shows it, as buffs and actions tell theirs. No formula asks:
    // modifiers have changed the attribute already.
    float GetPassiveShipAttributeAffect(EnumShipInfoAttr attr) const;
    float GetPassiveShipAttributePercentAffect(EnumShipInfoAttr attr) const;

private:
    using Passives = std::vector<BattlePassiveSkillData*>;

    void InitializeDevelopedSkills();
    void HideCountOf(const BattleSkillData& skill);
    Passives PassivesFor(PassiveTriggerTiming timing, bool lastFirst) const;
    Passives EnhancersFor(PassiveTriggerTiming gate, ShipObject* target) const;

    ShipObject& mHostShip;
    Skills mSkillDataList, mTempSkillDataList;
    Passives mPassiveSkills;  // of both lists
    Passives mPendingTriggerSkills;
    BattleSkillData* mDefaultSkill = nullptr;
    BattleSkillData* mCurrentSelectedSkill = nullptr;
    Ships mPossibleTargets;
    std::vector<VirtualBuff> mAllVirtualBuffList;
};
