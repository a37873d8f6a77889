// A lasting effect of a passive skill, for example a higher attribute or extra damage.
#pragma once

#include "battle/battle.h"
#include "battle/skills/enhancements/skill_passive_enhance_type.h"
#include "battle/skills/family.h"
#include "config/skill_passive_enhance_raw.h"

struct change_attributes_raw;

class SkillPassiveEnhanceBase : public Tracked {
public:
    // For unknown types, logs an error and returns null.
    static std::unique_ptr<SkillPassiveEnhanceBase> CreatePassiveEnhance(const skill_passive_enhance_raw& row,
                                                                         int skillLevel, ShipObject& host);
    virtual ~SkillPassiveEnhanceBase() = default;
    virtual void Dispose();  // reverts the change of the attribute

    int SkillLevel = 1;
    bool IsBlocked() const { return mIsBlocked; }
    void SetIsBlocked(bool blocked);

    // --- Only called while the skill is not blocked
    virtual float GetShipAttributeAffect(EnumShipInfoAttr) const { return 0; }
    virtual float GetShipAttributePercentAffect(EnumShipInfoAttr) const { return 0; }
    virtual float GetBuffDamageCap(const BattleBuff&) const { return 0; }
    virtual float GetExtraDamageTaken(ShipObject* /*damageSource*/, const DamageInfo&) const { return 0; }
    virtual float GetExtraDamage(BattleSkillData*, ShipObject* /*currentTarget*/) const { return 0; }
    virtual float GetExtraDamageToAddBeforeResist(ShipObject* /*currentTarget*/) const { return 0; }
    virtual float GetExtraHeal() const { return 0; }
    virtual float GetExtraShield() const { return 0; }
    virtual int GetBuffExtraDuration(const BattleBuff&) const { return 0; }
    virtual float GetSharedFinalDamage() const { return 0; }
    virtual float GetSharedFinalDamageFirstRound() const { return 0; }
    virtual float GetSharedDamage() const { return 0; }
    virtual float GetSharedCritDamage() const { return 0; }
    virtual float GetExtraBuffTriggerRate(const ShipSkillComponent&) const { return 0; }
    virtual bool TryAddAntiStateTagWithChance(uint64_t /*tagMask*/) const { return false; }
    virtual float GetExtraAura() const { return 0; }
    virtual float GetEnemyDecayAura() const { return 0; }

    // --- Called once, on creation
    virtual uint64_t GetStateTag() const { return 0; }
    virtual uint64_t GetAntiStateTag() const { return 0; }

protected:
    virtual void OnCreate() {}  // called after row, level and owner are set
    virtual void OnBlockStateChanged();

    const skill_passive_enhance_raw& Row() const { return *mRawData; }
    ShipObject& Host() const { return *mHostShip; }
    static bool IsInBattleMode(int modeType);  // 0 matches every mode

    // Returns false if no row of change_attributes has this id.
    bool CreateChangeAttribute(int id) { return CreateChangeAttributeWithMultiplyValue(id, 1); }
    bool CreateChangeAttributeWithMultiplyValue(int id, float multiplyValue);
    // Sets how many times the modifier is applied.
    void ApplyStacks(ShipAttributeModifierBase& modifier, float stacks) const;

    const change_attributes_raw* mChangeAttrValue = nullptr;
    std::optional<ShipAttributeModifierBase> mAttributeModifier;

private:
    const skill_passive_enhance_raw* mRawData = nullptr;
    ShipObject* mHostShip = nullptr;
    bool mIsBlocked = false;
};

using EnhanceType = SkillPassiveEnhanceType;
using EnhancementFamily = Family<SkillPassiveEnhanceBase, SkillPassiveEnhanceType>;

template <class Struct>
EnhancementFamily::Member Enhancement(SkillPassiveEnhanceType type) {
    return {type, [] { return std::make_unique<Struct>(); }};
}
