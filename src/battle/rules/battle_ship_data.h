// The data of a ship in battle, including its attributes with all permanent bonuses.
#pragma once

#include <memory>
#include <optional>

#include "config/ship_info_raw.h"
#include "items/ship_attribute.h"

class CrewItemData;
class ShipItemData;
class ShipSkillData;
struct battle_npc_raw;
struct fleet_pvp_aura_raw;
struct skill_aura_raw;

enum class EnemyClass { Normal, Elite, Boss };

// Attributes in the tables are numbers, which may be invalid.
inline bool IsAttribute(EnumShipInfoAttr attr) {
    return attr >= EnumShipInfoAttr::HP && attr < EnumShipInfoAttr::COUNT;
}

struct CampaignEnemyShipInfo {
    const battle_npc_raw* NpcData = nullptr;
    std::optional<int> FormationIndex = std::nullopt;  // slot in the formation; if missing, NpcData defines it

    EnemyClass ClassType() const;
    int FormationSlotIndex() const;
    float NpcShipScale() const;
};

class BattleShipData {
public:
    using Auras = std::vector<skill_aura_raw*>;

    // cupNum: the owner's raid score. If it is negative, bonuses come from the local player's hall and raid rank.
    BattleShipData(std::shared_ptr<ShipItemData> item, Auras auraList, bool isPlayerShip, int cupNum);
    explicit BattleShipData(const ship_info_raw& row);  // only the attributes of this row, no skills

    // To apply the crews, call ReInitializeShipBattleAttr before the ship gets any buff or passive skill.
    void SetCrews(std::vector<std::shared_ptr<CrewItemData>> crews) { Crews = std::move(crews); }
    void ReInitializeShipBattleAttr(Auras auraList, bool isPlayerShip, int cupNum);

    uint64_t ShipCardId = 0;
    int ShipRank = 0, AscensionLevel = 0, ShipLevel = 1;
    bool IsShipRankMax = false, IsShipLevelMax = false;
    bool IsFleetBoss = false;
    int CurrentActionTurnCount = 0;  // turns started in this wave
    std::vector<std::shared_ptr<CrewItemData>> Crews;
    std::vector<std::shared_ptr<ShipSkillData>> SkillDataList;

    const std::shared_ptr<ShipItemData>& SharedItem() const { return mShipItemData; }
    ShipItemData* ShipItem() const { return mShipItemData.get(); }  // may be null
    const ship_info_raw& ShipRawData() const { return *mAttribute.RawData(); }
    std::string LocShipName() const;
    std::vector<ShipSpecialAttribute> SpecialAttrList() const { return ShipRawData().GetSpecialAttributes(); }
    ShipSkillData* GetSkillData(int index) const;

    // --- Enemies
    bool IsPveEnemy() const { return mPveEnemyShipInfo.has_value(); }
    const CampaignEnemyShipInfo* PveEnemyShipInfo() const { return IsPveEnemy() ? &*mPveEnemyShipInfo : nullptr; }
    void SetPveEnemyShipInfo(const CampaignEnemyShipInfo& info);  // overrides the ship's attributes
    bool IsBoss() const { return IsPveEnemy() && mPveEnemyShipInfo->ClassType() == EnemyClass::Boss; }
    int SummonGroup() const;  // 0 if no skill summons the ship

    // --- Attributes
    ShipAttribute& Attribute() { return mAttribute; }
    const ShipAttribute& Attribute() const { return mAttribute; }
    float GetShipBasicAttribute(EnumShipInfoAttr attr) const {
        return IsAttribute(attr) ? mAttribute.GetShipBasicAttribute(attr) : 0;
    }
    void SetShipBasicAttribute(EnumShipInfoAttr attr, float value);
    float GetShipAttributeFixedModifier(EnumShipInfoAttr attr) const {
        return mAttribute.GetAttributeFixedModifier(attr);
    }
    float GetShipAttributePercentModifier(EnumShipInfoAttr attr) const {
        return mAttribute.GetAttributePercentModifier(attr);
    }

    // --- Auras
    // Call at the start of the battle.
    void CalAuraAttribute(float addition, float decay, const std::vector<ship_info_raw*>& shipList);
    void CalFleetAuraAttribute(const std::vector<fleet_pvp_aura_raw*>& auraList, bool isPlayerGroup);
    bool FleetAuraCanAdd(const fleet_pvp_aura_raw& aura, bool isPlayerGroup) const;
    void AddAuraEffectOnBattleStarted(const Auras& auraList);  // call for a ship that is summoned during the battle
    void ResetAuraEffect(int auraId);                          // removes the bonuses that the aura has added

private:
    struct AuraGain {
        int auraId;
        EnumShipInfoAttr attr;
        float amount;
    };

    void AddAuraEffect(const skill_aura_raw& aura);
    void ResetBattleAttr(const AuraGain& gain) { Raise(gain.attr, -gain.amount); }
    void InitializeShipBattleAttr(bool isPlayerShip, int cupNum);
    float GetShipBaseAttribute(EnumShipInfoAttr attr) const;
    void Raise(EnumShipInfoAttr attr, float amount) {
        SetShipBasicAttribute(attr, GetShipBasicAttribute(attr) + amount);
    }

    std::shared_ptr<ShipItemData> mShipItemData;
    ShipAttribute mAttribute;
    Auras mAuraList;
    std::vector<AuraGain> mTeamAuraGains;
    std::optional<CampaignEnemyShipInfo> mPveEnemyShipInfo;
};
