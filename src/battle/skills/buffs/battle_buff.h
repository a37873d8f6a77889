// A buff or a debuff on a ship: tags, changes of attributes, perhaps a shield and a passive skill. A stacked one holds
// several instances, each with its own duration and shield; a plain one holds exactly one.
#pragma once

#include "battle/rules/battle_types.h"
#include "battle/skills/buffs/battle_state_tag.h"
#include "config/buff_info_raw.h"
#include "config/skill_kinds.h"
#include "items/ship_attribute.h"

struct BuffInstance {
    int LeftDuration = 0;           // in turns of the host
    int StartBattleRoundIndex = 0;  // the turn of the battle in which it came, and does not count down
    float LeftShieldValue = 0;
};

class BattleBuff {
public:
    // It changes the host's attributes at once. The battle owns it.
    static BattleBuff* CreateBattleBuff(ShipObject* caster, ShipObject& host, const buff_info_raw& row, int duration,
                                        float shieldValue);

    // --- What it is. A released buff has no row, no ships and no tags.
    const buff_info_raw* BuffData() const { return mRawData; }
    bool IsReleased() const { return !mRawData; }
    int Id() const { return mRawData ? mRawData->id : 0; }
    int BuffId() const { return Id(); }
    int OverlapType() const { return mRawData ? mRawData->overlap_type : 0; }
    bool OnlyUpdateDurationOnTriggered() const { return mRawData && mRawData->update_duration_on_trigger; }
    std::string BuffName() const;
    std::string BuffDesc() const;
    std::string IconPathRaw() const { return mRawData ? mRawData->icon : ""; }
    bool IsBuff() const { return mIsBuff; }  // else a debuff
    bool IsStackedBuff() const { return mIsStacked; }
    DamageType GetDamageType() const;
    BattlePassiveSkillData* RelatedPassiveSkill() const { return mRelatedPassiveSkill; }

    ShipObject* BuffCater = nullptr;  // its caster
    ShipObject* BuffHost() const { return mBuffHost; }
    int SaveTurnNum = 0;  // turns that the host had begun when it came

    const BattleStateTag& StateTag() const { return mStateTag; }
    bool HasStateTag(StateTagType tag) const { return HasAnyStateTag(MaskOf(tag)); }
    bool HasAnyStateTag(uint64_t mask) const { return mStateTag.HasAnyStateTag(mask); }
    bool HasAntiStateTag(StateTagType tag) const { return HasAnyAntiStateTag(MaskOf(tag)); }
    bool HasAnyAntiStateTag(uint64_t mask) const { return mStateTag.HasAnyAntiStateTag(mask); }
    bool IsEqualIdAndTag(int id, int tagId) const;  // 0 fits all

    float GetAttributeValueAffect(EnumShipInfoAttr attr) const;
    float GetAttributePercentAffect(EnumShipInfoAttr attr) const;

    // --- How long it lasts
    int InstanceCount() const { return static_cast<int>(mInstances.size()); }
    const std::vector<BuffInstance>& Instances() const { return mInstances; }
    int LeftDuration() const { return mInstances.empty() ? 0 : mInstances[0].LeftDuration; }  // of the oldest
    void SetLeftDuration(int duration);                                                       // of a plain one
    int StartBattleRoundIndex() const { return mStartBattleRoundIndex; }
    bool IsAlive() const { return mIsStacked ? !mInstances.empty() : LeftDuration() > 0; }
    // True when it lives on but has lost some shield.
    bool ChangeDuration(int duration, int curBattleRoundIndex);
    bool UpdateDuration(int curBattleRoundIndex) { return ChangeDuration(-1, curBattleRoundIndex); }
    bool TryOverlap(const buff_info_raw& newer, int duration) const;  // whether that may replace this one
    void AddNewInstance(int duration, float shieldValue);
    void RemoveInstanceAt(int index);

    // --- Its shield
    bool HasShield() const { return mHasShield; }
    float GetLeftShield() const;
    void DamageShield(float& damage, float& shieldDamageMade);
    void TryIncreaseShield(float percent, bool chooseAll, float& totalMax);

    // --- For the manager
    void InitializeRelatedSkill(BattleSkillManager& skillManager);
    void OnRemove();  // takes back what it did; it can still be read
    void ReleaseBuff();

private:
    const buff_info_raw* mRawData = nullptr;
    ShipObject* mBuffHost = nullptr;
    std::vector<BuffInstance> mInstances;  // the oldest first
    ShipAttributeModifierGroupStack mAttrModifierStack;
    BattlePassiveSkillData* mRelatedPassiveSkill = nullptr;
    BattleStateTag mStateTag;
    int mStartBattleRoundIndex = 0;
    bool mIsBuff = false, mIsStacked = false, mHasShield = false;
};
