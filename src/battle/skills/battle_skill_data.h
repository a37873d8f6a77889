// A skill of a ship in a battle.
#pragma once

#include "base/event.h"
#include "base/task.h"
#include "battle/skills/ship_skill_component.h"
#include "config/skill_info_raw.h"

class ShipSkillData;
struct AttackEffectConfigBase;
struct TestShipSkillConfig;

class BattleSkillData : public Tracked {
public:
    // The battle owns the returned skill, which may be null. `manager` is null for skills that belong to no ship.
    static BattleSkillData* CreateBattleSkill(std::shared_ptr<ShipSkillData> skillData, BattleSkillManager* manager);
    static BattleSkillData* CreateBattleSkill(int skillId, BattleSkillManager* manager);  // creates a level 1 skill
    virtual ~BattleSkillData();

    // --- Properties
    ShipSkillData& SkillData() const { return *mSkillData; }
    const skill_info_raw& Row() const { return *mRow; }
    int Id() const { return mRow->id; }
    std::string SkillName() const;
    bool IsActive() const { return mSkillType == BattleSkillType::ActiveSkill; }
    bool IsPassive() const { return mSkillType == BattleSkillType::PassiveSkill; }
    bool IsAura() const { return mSkillType == BattleSkillType::Aura; }
    bool IsCount() const { return mSkillType == BattleSkillType::Count; }
    BattlePassiveSkillData* AsPassive();  // null for active skills and auras
    AttackType SkillAttackType() const { return AttackType(mRow->attack_type); }
    DamageType SkillDamageType() const { return DamageType(mRow->damage_type); }
    ::SkillNatureType SkillNatureType() const { return ::SkillNatureType(mRow->skill_nature_type); }
    BattleSkillAttackRangeType AttackRangeType() const { return mAttackRangeType; }
    bool HasCloseup() const { return !mRow->skill_closeup.empty(); }
    bool HasButton() const { return IsNatureSkill && !IsSubSkill && !IsAura(); }
    const AttackEffectConfigBase* AttackEffectConfig() const { return mAttackEffectConfig; }  // may be null
    bool CheckIsAoeAttackSkill() const;
    const std::vector<std::unique_ptr<ShipSkillComponent>>& ComponentList() const { return mComponentList; }

    bool IsDefaultSkill = false;
    bool IsNatureSkill = true;  // one of the ship's own skills, not one added by crews, buffs or auras
    bool IsSubSkill = false;
    bool IsExcluded = false;  // true if another skill replaces it, so that it no longer strengthens or weakens auras
    bool HasHitWeakly = false;

    // --- Owner
    BattleSkillManager* SkillManager() const { return mSkillManager; }
    ShipObject* HostShip() const;      // the skill's owner; without one, the ship whose turn it is, or null
    BattleBuff* CasterBuff = nullptr;  // the buff that the skill belongs to, or null
    ShipObject* SkillCaster() const;   // the caster of CasterBuff, otherwise HostShip()
    ShipObject* CasterShip() const;    // null if CasterBuff has no caster

    // --- Values including upgrades
    const std::vector<float>& DamagePercentBase() const { return *mDamagePercentBase; }
    float GetTriggerRate1() const { return mTriggerRate1Base; }
    float GetTriggerRate2() const { return mTriggerRate2Base; }
    float GetDamagePercentUpgrade() const { return mDamagePercentUpgrade; }
    float GetHealPercentUpgrade() const { return mHealPercentUpgrade; }
    float GetShieldPercentUpgrade() const { return mShieldPercentUpgrade; }
    void InitializeTestSkillUpgrade(const TestShipSkillConfig& config);  // the config must outlive the skill

    // --- Cooldown and blocks
    int BaseCD() const { return mBaseCD; }
    int DefaultCDTurn() const { return mRow->default_CD_turn; }
    int CurrentCD = 0;
    int ChangeCd(int delta);  // keeps the cooldown between 0 and the base cooldown; returns the actual change
    bool IsBlocked() const { return mIsBlocked; }
    void SetIsBlocked(bool blocked);
    Event<> OnSkillBlockedStateChangedListener;
    virtual bool CanSelect() const { return (mBaseCD < 1 || CurrentCD < 1) && !mIsBlocked; }

    // --- Count skills only
    int Count = 0, CurCount = 0;
    bool AlwaysShowCountIcon() const { return IsCount(); }
    Event<BattleSkillData*> OnCountChangeListener;

    // --- Use. The callback is always called exactly once; with an empty result if the chain of skills is too long.
    void UseSkill(SkillUseRequest request, Callback<void(SharedResult)> onSkillComplete = nullptr);
    bool WasUsed() const { return mWasUsed; }
    const Ships& SkillTargets() const { return mSkillTargets; }  // targets of the latest use

    virtual float GetShipAttributeAffect(EnumShipInfoAttr attr) const;
    virtual float GetShipAttributePercentAffect(EnumShipInfoAttr attr) const;

    // Removes the skill's listeners and reverts its effects. Uses of the skill that have started still finish.
    void Dispose();
    bool IsDisposed() const { return mIsDisposed; }

protected:
    BattleSkillData(std::shared_ptr<ShipSkillData> skillData, BattleSkillManager* manager, BattleSkillType type);
    virtual void OnBlockedStateChanged() { OnSkillBlockedStateChangedListener.Raise(); }
    virtual void OnDispose() {}

    BattleSkillType mSkillType;

private:
    void InitializeSkillUpgrade();
    void TakeValuesOfRow();
    void ApplyUpgrades();
    void LoadComponents();
    void LoadAttackEffect();
    void LoadSubSkills();
    Task<> Run(std::shared_ptr<SkillUse> use, Callback<void(SharedResult)> onSkillComplete);
    void OnUseEnded(const SharedResult& result);

    std::shared_ptr<ShipSkillData> mSkillData;
    const skill_info_raw* mRow;
    BattleSkillManager* mSkillManager = nullptr;
    std::vector<std::unique_ptr<ShipSkillComponent>> mComponentList;
    BattleSkillAttackRangeType mAttackRangeType = BattleSkillAttackRangeType::None;
    const AttackEffectConfigBase* mAttackEffectConfig = nullptr;
    const std::vector<float>* mDamagePercentBase = nullptr;
    float mTriggerRate1Base = 0, mTriggerRate2Base = 0;
    float mDamagePercentUpgrade = 0, mHealPercentUpgrade = 0, mShieldPercentUpgrade = 0;
    Ships mSkillTargets;
    int mBaseCD = 0;
    bool mIsBlocked = false, mWasUsed = false, mIsDisposed = false;
};
