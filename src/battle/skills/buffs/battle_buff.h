// A buff or debuff on a ship. A stacked buff has several instances with separate durations and shields, others have
// one.
#pragma once

#include "battle/rules/battle_types.h"
#include "battle/skills/buffs/battle_state_tag.h"
#include "config/buff_info_raw.h"
#include "config/skill_kinds.h"
#include "items/ship_attribute.h"

struct BuffInstance {
    int LeftDuration = 0;           // in turns of the ship
    int StartBattleRoundIndex = 0;  // battle turn in which the buff was added; this turn doesn't reduce its duration
    float LeftShieldValue = 0;
};

class BattleBuff {
public:
    // Changes the ship's attributes at once. The battle owns the buff.
    static BattleBuff* CreateBattleBuff(ShipObject* caster, ShipObject& host, const buff_info_raw& row, int duration,
                                        float shieldValue);

    // --- Properties. A released buff has no row, ships or tags.
    const buff_info_raw* BuffData() const { return mRawData; }
    bool IsReleased() const { return !mRawData; }
    int Id() const { return mRawData ? mRawData->id : 0; }
    int BuffId() const { return Id(); }
    int OverlapType() const { return mRawData ? mRawData->overlap_type : 0; }
    bool OnlyUpdateDurationOnTriggered() const { return mRawData && mRawData->update_duration_on_trigger; }
    std::string BuffName() const;
    std::string BuffDesc() const;
    std::string IconPathRaw() const { return mRawData ? mRawData->icon : ""; }
    bool IsBuff() const { return mIsBuff; }
    bool IsStackedBuff() const { return mIsStacked; }
    DamageType GetDamageType() const;
    BattlePassiveSkillData* RelatedPassiveSkill() const { return mRelatedPassiveSkill; }

    ShipObject* BuffCater = nullptr;  // the caster; may be null
    ShipObject* BuffHost() const { return mBuffHost; }
    int SaveTurnNum = 0;  // the ship's CurrentActionTurnCount when it received the buff

    const BattleStateTag& StateTag() const { return mStateTag; }
    bool HasStateTag(StateTagType tag) const { return HasAnyStateTag(MaskOf(tag)); }
    bool HasAnyStateTag(uint64_t mask) const { return mStateTag.HasAnyStateTag(mask); }
    bool HasAntiStateTag(StateTagType tag) const { return HasAnyAntiStateTag(MaskOf(tag)); }
    bool HasAnyAntiStateTag(uint64_t mask) const { return mStateTag.HasAnyAntiStateTag(mask); }
    bool IsEqualIdAndTag(int id, int tagId) const;  // an id or tag of 0 matches all

    float GetAttributeValueAffect(EnumShipInfoAttr attr) const;
    float GetAttributePercentAffect(EnumShipInfoAttr attr) const;

    // --- Duration
    int InstanceCount() const { return static_cast<int>(mInstances.size()); }
    const std::vector<BuffInstance>& Instances() const { return mInstances; }
    int LeftDuration() const { return mInstances.empty() ? 0 : mInstances[0].LeftDuration; }  // of the oldest instance
    void SetLeftDuration(int duration);  // only for buffs that don't stack
    int StartBattleRoundIndex() const { return mStartBattleRoundIndex; }
    bool IsAlive() const { return mIsStacked ? !mInstances.empty() : LeftDuration() > 0; }
    // Returns whether the ship's shield display must be updated.
    bool ChangeDuration(int duration, int curBattleRoundIndex);
    bool UpdateDuration(int curBattleRoundIndex) { return ChangeDuration(-1, curBattleRoundIndex); }
    bool TryOverlap(const buff_info_raw& newer, int duration) const;  // whether the newer buff may replace this one
    void AddNewInstance(int duration, float shieldValue);
    void RemoveInstanceAt(int index);

    // --- Shield
    bool HasShield() const { return mHasShield; }
    float GetLeftShield() const;
    void DamageShield(float& damage, float& shieldDamageMade);
    void TryIncreaseShield(float percent, bool chooseAll, float& totalMax);

    // --- For BattleBuffManager
    void InitializeRelatedSkill(BattleSkillManager& skillManager);
    void OnRemove();  // reverts the buff's effects; its row, caster and tags stay until ReleaseBuff
    void ReleaseBuff();

private:
    const buff_info_raw* mRawData = nullptr;
    ShipObject* mBuffHost = nullptr;
    std::vector<BuffInstance> mInstances;  // oldest first
    ShipAttributeModifierGroupStack mAttrModifierStack;
    BattlePassiveSkillData* mRelatedPassiveSkill = nullptr;
    BattleStateTag mStateTag;
    int mStartBattleRoundIndex = 0;
    bool mIsBuff = false, mIsStacked = false, mHasShield = false;
};
