// A skill of a ship in a battle: its components, its cooldown, and what its upgrades add.
#pragma once

#include "base/event.h"
#include "base/task.h"
#include "battle/skills/ship_skill_component.h"
#include "config/skill_info_raw.h"

class ShipSkillData;

class BattleSkillData : public Tracked {
public:
    // Of the kind that the row's type asks for; the battle owns it. The manager is null for a skill of no ship. Null
    // without data, and for a row that contains itself.
    static BattleSkillData* CreateBattleSkill(std::shared_ptr<ShipSkillData> skillData, BattleSkillManager* manager);
    static BattleSkillData* CreateBattleSkill(int skillId, BattleSkillManager* manager);  // at level 1
    virtual ~BattleSkillData();

    // --- What it is
    ShipSkillData& SkillData() const { return *mSkillData; }
    const skill_info_raw& Row() const { return *mRow; }
    int Id() const { return mRow->id; }
    std::string SkillName() const;
    bool IsActive() const { return mSkillType == BattleSkillType::ActiveSkill; }
    bool IsPassive() const { return mSkillType == BattleSkillType::PassiveSkill; }
    bool IsAura() const { return mSkillType == BattleSkillType::Aura; }
    bool IsCount() const { return mSkillType == BattleSkillType::Count; }
    BattlePassiveSkillData* AsPassive();  // passive and count skills; else null
    AttackType SkillAttackType() const { return AttackType(mRow->attack_type); }
    DamageType SkillDamageType() const { return DamageType(mRow->damage_type); }
    ::SkillNatureType SkillNatureType() const { return ::SkillNatureType(mRow->skill_nature_type); }
    BattleSkillAttackRangeType AttackRangeType() const { return mAttackRangeType; }
    bool HasCloseup() const { return !mRow->skill_closeup.empty(); }
    bool CheckIsAoeAttackSkill() const;
    const std::vector<std::unique_ptr<ShipSkillComponent>>& ComponentList() const { return mComponentList; }

    bool IsDefaultSkill = false;
    bool IsNatureSkill = true;  // one of the ship's own
    bool IsSubSkill = false;
    bool IsExcluded = false;  // another ship's skill overrides it
    bool HasHitWeakly = false;

    // --- Whose it is
    BattleSkillManager* SkillManager() const { return mSkillManager; }
    ShipObject* HostShip() const;      // without a manager the acting ship, which may be null
    BattleBuff* CasterBuff = nullptr;  // that carries it
    ShipObject* SkillCaster() const;   // the buff's caster if there is one, else the host
    ShipObject* CasterShip() const;    // null for a buff without a caster

    // --- With its upgrades
    const std::vector<float>& DamagePercentBase() const { return mRow->damage_percent; }
    float GetTriggerRate1() const { return mTriggerRate1Base; }
    float GetTriggerRate2() const { return mTriggerRate2Base; }
    float GetDamagePercentUpgrade() const { return mDamagePercentUpgrade; }
    float GetHealPercentUpgrade() const { return mHealPercentUpgrade; }
    float GetShieldPercentUpgrade() const { return mShieldPercentUpgrade; }

    // --- When it may be used
    int BaseCD() const { return mBaseCD; }
    int DefaultCDTurn() const { return mRow->default_CD_turn; }
    int CurrentCD = 0;
    int ChangeCd(int delta);  // between 0 and the base; returns the change that was made
    bool IsBlocked() const { return mIsBlocked; }
    void SetIsBlocked(bool blocked);
    Event<> OnSkillBlockedStateChangedListener;
    virtual bool CanSelect() const { return (mBaseCD < 1 || CurrentCD < 1) && !mIsBlocked; }

    // --- Of a count skill
    int Count = 0, CurCount = 0;
    bool AlwaysShowCountIcon() const { return IsCount(); }
    Event<BattleSkillData*> OnCountChangeListener;

    // --- Using it. It always completes, once; with an empty result when the chain of skills has grown too long.
    void UseSkill(SkillUseRequest request, Callback<void(SharedResult)> onSkillComplete = nullptr);
    bool WasUsed() const { return mWasUsed; }
    const Ships& SkillTargets() const { return mSkillTargets; }  // of its latest use

    virtual float GetShipAttributeAffect(EnumShipInfoAttr attr) const;
    virtual float GetShipAttributePercentAffect(EnumShipInfoAttr attr) const;

    // It stops listening and takes back what it holds. A use that is under way goes on to its end.
    void Dispose();
    bool IsDisposed() const { return mIsDisposed; }

protected:
    BattleSkillData(std::shared_ptr<ShipSkillData> skillData, BattleSkillManager* manager, BattleSkillType type);
    virtual void OnBlockedStateChanged() { OnSkillBlockedStateChangedListener.Raise(); }
    virtual void OnDispose() {}

    BattleSkillType mSkillType;

private:
    void InitializeSkillUpgrade();
    void LoadComponents();
    void LoadSubSkills();
    Task<> Run(std::shared_ptr<SkillUse> use, Callback<void(SharedResult)> onSkillComplete);
    void OnUseEnded(const SharedResult& result);

    std::shared_ptr<ShipSkillData> mSkillData;
    const skill_info_raw* mRow;
    BattleSkillManager* mSkillManager = nullptr;
    std::vector<std::unique_ptr<ShipSkillComponent>> mComponentList;
    BattleSkillAttackRangeType mAttackRangeType = BattleSkillAttackRangeType::None;
    float mTriggerRate1Base = 0, mTriggerRate2Base = 0;
    float mDamagePercentUpgrade = 0, mHealPercentUpgrade = 0, mShieldPercentUpgrade = 0;
    Ships mSkillTargets;
    int mBaseCD = 0;
    bool mIsBlocked = false, mWasUsed = false, mIsDisposed = false;
};
