// What a passive skill changes for as long as it is not blocked: an attribute, or a number that a formula asks for. An
// enhancement is a small struct that overrides what it answers. Its listeners leave by themselves when it is disposed.
#pragma once

#include "battle/battle.h"
#include "battle/skills/enhancements/skill_passive_enhance_type.h"
#include "battle/skills/family.h"
#include "config/skill_passive_enhance_raw.h"

struct change_attributes_raw;

class SkillPassiveEnhanceBase : public Tracked {
public:
    // Null, and logged, for an unknown type.
    static std::unique_ptr<SkillPassiveEnhanceBase> CreatePassiveEnhance(const skill_passive_enhance_raw& row,
                                                                         int skillLevel, ShipObject& host);
    virtual ~SkillPassiveEnhanceBase() = default;
    virtual void Dispose();  // takes back the modifier

    int SkillLevel = 1;
    bool IsBlocked() const { return mIsBlocked; }
    void SetIsBlocked(bool blocked);

    // --- Its skill asks these only while it is not blocked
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

    // --- And these once, when it is built
    virtual uint64_t GetStateTag() const { return 0; }
    virtual uint64_t GetAntiStateTag() const { return 0; }

protected:
    virtual void OnCreate() {}  // row, level and host are known
    virtual void OnBlockStateChanged();

    const skill_passive_enhance_raw& Row() const { return *mRawData; }
    ShipObject& Host() const { return *mHostShip; }
    static bool IsInBattleMode(int modeType);  // 0 fits every mode

    // Makes the modifier, which is not yet bound to a ship. False, and logged, when there is no such change.
    bool CreateChangeAttribute(int id) { return CreateChangeAttributeWithMultiplyValue(id, 1); }
    bool CreateChangeAttributeWithMultiplyValue(int id, float multiplyValue);
    void ApplyStacks(ShipAttributeModifierBase& modifier, float stacks) const;  // of that change, in place of its last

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
