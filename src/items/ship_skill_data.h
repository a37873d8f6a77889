// A skill of a ship, with the player's progress.
#pragma once

#include "config/skill_info_raw.h"

#include <memory>
#include <span>
#include <string>

struct ship_info_raw;
struct skill_aura_raw;
struct skill_count_info_raw;
class ShipItemData;

namespace protocol {
enum BattleModeType : int;
}

class ShipSkillData {
public:
    ShipSkillData(skill_info_raw* row, int skillLevel, int ascendLevel);
    virtual ~ShipSkillData() = default;

    // Returns null if the skill is unknown.
    static std::shared_ptr<ShipSkillData> CreateShipSkillData(int skillId, int skillLevel, int ascendLevel);
    static std::shared_ptr<ShipSkillData> CreateShipSkillData(skill_info_raw* row, int skillLevel, int ascendLevel);

    int AscendLevel = 0;  // ascension level of the ship

    skill_info_raw* SkillRawData() const { return mSkillRawData; }
    int Level() const;  // limited to the highest level in the skill's row
    void SetLevel(int level) { mLevel = level; }

    bool NeedAscensionToUnlock() const;
    int AscensionUnlockLevel() const { return mSkillRawData->ascend_lv; }
    bool WaitAscendUpgrade() const;
    int AscensionUpgradeLevel() const { return mSkillRawData->change_component_ascend_lv; }

    const std::vector<int32_t>& SkillComponent() const;
    const std::vector<int32_t>& UnAscendSkillComponent() const { return mSkillRawData->skill_components; }
    const std::vector<int32_t>& AscendSkillComponent() const { return mSkillRawData->change_component; }

    std::string SkillName() const;
    std::string SkillDesc() const;
    std::string UnAscendSkillDesc() const;
    std::string AscendedSkillDesc() const;
    std::string IconPath() const;
    std::string AttackTypeIconPath() const;
    std::string DamageTypeIconPath() const;

    bool IsAuraSkill() const;
    bool IsUnlockedAuraSkill() const { return IsAuraSkill() && !NeedAscensionToUnlock(); }
    bool HasAllTags(std::span<const int> tags) const;
    bool HasAnyTag(std::span<const int> tags) const;

    // Returns what the skill adds to the ship's power.
    float GetPower(const ShipItemData& ship) const;
    float GetSkillPower(const ShipItemData& ship) const;
    float GetAuraAndFieldPower(protocol::BattleModeType battleModeType, const ShipItemData& ship) const;

private:
    bool HasChangedComponent() const;

    skill_info_raw* mSkillRawData;
    int mLevel;
};

// A skill that strengthens ships of the formation, including its own.
class ShipAuraSkillData : public ShipSkillData {
public:
    ShipAuraSkillData(skill_info_raw* row, int skillLevel, int ascendLevel);
    skill_aura_raw* RawData() const { return mAuraRawData; }  // null if the aura is unknown
    int AuraType() const;
    bool IsAuraAvailable(int positionIndex, int battleModeType, bool isLimitTimeAction) const;

private:
    skill_aura_raw* mAuraRawData;
};

// A skill with a counter, which changes during the battle.
class ShipCountSkillData : public ShipSkillData {
public:
    ShipCountSkillData(skill_info_raw* row, int skillLevel, int ascendLevel);
    skill_count_info_raw* RawData() const { return mCountRawData; }
    int MaxCount() const;
    bool AlwaysShow() const;
    const std::vector<int32_t>& PassiveEnhance() const;

private:
    skill_count_info_raw* mCountRawData;
};
