// The skills of one ship.
#pragma once

#include <span>

#include "battle/skills/battle_passive_skill_data.h"

struct fleet_pvp_aura_raw;

// A skill with a counter, shown like a buff. LeftDuration is the counter.
struct VirtualBuff {
    int BuffId = 0;  // id of the skill, not of a buff
    std::string IconPathRaw;
    std::string NameKey;
    int LeftDuration = 0;

    std::string BuffName() const;
};

class BattleSkillManager : public Tracked {
public:
    using Skills = std::vector<BattleSkillData*>;

    explicit BattleSkillManager(ShipObject& hostShip) : mHostShip(hostShip) {}
    ShipObject& HostShip() const { return mHostShip; }
    void Dispose();

    // --- The ship's skills
    void InitializeSkills();  // call after creating all ships of the side
    void AddSkill(std::shared_ptr<ShipSkillData> skillData, bool isNatureSkill);
    void AddSkill(BattleSkillData* skill);
    void AddForeignSkills(std::span<const int> skillIds);  // adds the skills at level 1
    void AddFleetAuraSkill(const std::vector<fleet_pvp_aura_raw*>& auraList, bool isPlayerGroup);
    void AddTempSkill(BattleSkillData* skill);
    void RemoveSkill(BattleSkillData* skill);
    void RemoveTempSkill(BattleSkillData* skill);
    bool CheckDependentShip(int shipId) const;
    bool HasPassiveSkillById(int skillId) const;
    std::vector<int> GetAllOverrideSkills() const;
    void DisableOverrideSkill(const std::vector<int>& excludeList);

    const Skills& BattleSkills() const { return mSkillDataList; }  // without the temporary skills of buffs and actions
    BattleSkillData* DefaultSkill() const { return mDefaultSkill; }
    BattleSkillData* GetSkillAt(int index) const;  // the index starts at 1
    std::vector<int> ForbidSkills;                 // ids of skills that are never selected automatically

    // --- Selection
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
    // Changes one cooldown if skillId is positive, otherwise randomSkillCount random ones if that is positive,
    // otherwise all.
    CdChange ChangeSkillCd(int changeValue, int randomSkillCount, int skillId);
    void ResetSkills();
    void OnSkillCdChanged() { OnSkillCdChangedListener.Raise(); }
    void OnBattleSkillEnd(BattleSkillData* skill) { OnSkillEndListener.Raise(skill); }
    void SetActiveSkillsBlockState(bool blocked);
    void SetPassiveSkillsBlockState(bool blocked);
    void ResetCountOnEndTurn();  // call when a wave ends
    void OnVirtualBuffUpdate(const BattleSkillData& skill);
    const std::vector<VirtualBuff>& GetAllVirtualBuffList() const { return mAllVirtualBuffList; }

    // --- Triggers. Triggered skills join the batch, if given. A sunk ship only reacts to its own death.
    void TriggerPassiveSkill(PassiveTriggerTiming timing, const PassiveMoment& moment = {}, Batch* batch = nullptr);
    void TriggerPassiveOnAttackedBeforeDamage(PassiveTriggerTiming timing, const DamageInfo& damageInfo);
    bool HasPendingPassiveSkills() const { return !mPendingTriggerSkills.empty(); }
    Task<> TriggerPendingPassiveSkills();
    bool CanFirstAttack() const;

    // --- Values for formulas
    float GetPassiveExtraDamagePercentForCurrentTarget(ShipObject* target, BattleSkillData* skill) const;
    float GetPassiveExtraDamageToAddBeforeResistForCurrentTarget(ShipObject* target) const;
    float GetPassiveExtraDamageTakenPercent(ShipObject* damageSource, const DamageInfo& damageInfo) const;
    float GetPassiveExtraHealForCurrentTarget(ShipObject* target) const;
    float GetPassiveExtraShieldForCurrentTarget(ShipObject* target) const;
    float GetPassiveBuffDamageCap(const BattleBuff* buff) const;  // 1 or less if there is no cap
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

    // --- Attribute bonuses of its skills, for display only: modifiers have already added them to the attributes.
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
    Passives mPassiveSkills;  // passive skills, both permanent and temporary
    Passives mPendingTriggerSkills;
    BattleSkillData* mDefaultSkill = nullptr;
    BattleSkillData* mCurrentSelectedSkill = nullptr;
    Ships mPossibleTargets;
    std::vector<VirtualBuff> mAllVirtualBuffList;
};
