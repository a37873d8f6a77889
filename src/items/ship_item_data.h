// A ship: owned by a player, an enemy, or only for display.
#pragma once

#include "items/common_item_data.h"
#include "items/crew_item_data.h"
#include "items/ship_customization_data.h"
#include "items/ship_level.h"
#include "items/ship_mastery_info_data.h"
#include "items/ship_power.h"
#include "items/ship_skill_data.h"

#include <optional>

struct battle_npc_raw;
struct ship_info_raw;

namespace google::protobuf {
template <class Message>
class RepeatedPtrField;
}

namespace protocol {
class ShipInfo;
class ShipInfo_NatureScrollInfo;
class ShipSkillInfo;
}  // namespace protocol

struct ShipDevelopment {
    int level = 1;
    int rank = 0;  // 0 for the initial rank of the ship's type
    int ascensionLevel = 0;
    int blessingLvId = 0;  // blessing id * 100 + its level
    int exp = 0;           // within the current level
};

class ShipItemData : public CommonItemData {
public:
    using SkillList = std::vector<std::shared_ptr<ShipSkillData>>;

    explicit ShipItemData(std::shared_ptr<protocol::ShipInfo> shipInfo, bool isNpcShip = false);
    ShipItemData(battle_npc_raw& npcRaw, item_raw* itemRaw);
    // Creates the ship that an item gives.
    ShipItemData(item_raw* itemRaw, bool skillLvMax);
    // Creates a new ship, or one with maximum values.
    ShipItemData(ship_info_raw* shipInfoRaw, bool maxLevelAndRank);
    ShipItemData(uint64_t id, const ShipDevelopment& development, ship_info_raw* shipInfoRaw, item_raw* itemRaw,
                 bool skillLvMax, bool isNpcShip);

    // Returns null for an empty slot or an unknown type.
    static std::shared_ptr<ShipItemData> FromServer(const protocol::ShipInfo& ship, bool isNpcShip = false);

    // Creates ship data for an item that can be used up like a ship to raise another ship's rank.
    static std::shared_ptr<ShipItemData> CreateWorkShip(item_raw* itemRaw);

    // Changes for Clone(), which copies the ship. The copy shares skills, power and mastery with the original.
    struct Overrides {
        std::optional<int> level, rank, ascensionLevel, blessingLvId, exp;
    };
    std::shared_ptr<ShipItemData> Clone(const Overrides& overrides = {}) const;

    int64_t TimeStamp = 0;        // when the player last used the ship in a formation
    float LeftHpPercent = 1;      // share of hit points left, for modes where damage persists
    bool IsNpcShip = false;       // if true, the level limit of enemies applies
    bool IsPveRobotShip = false;  // defends for another player, with attributes changed by the server
    bool IsWorkShip = false;

    int Exp() const { return mExp; }
    int AscensionLevel() const { return mAscensionLevel; }
    int BlessingLvId() const { return mBlessingLvId; }
    int BlessingLv() const { return mBlessingLvId % 100; }
    int BlessingId() const { return mBlessingLvId / 100; }
    int BlessingType() const { return BlessingId() / 100; }
    int MaxAvailableBlessingLv() const;
    ship_info_raw* ShipInfoRaw() const { return mShipInfoRaw; }
    int ShipCfgId() const;
    const ShipLevelRankAttribute& LevelRankAttribute() const { return mAttribute; }
    // Null for copies, and for ships that the server didn't send.
    protocol::ShipInfo* ShipInfo() const { return mShipInfo.get(); }
    const SkillList& Skills() const { return *mSkills; }
    std::string DefaultSkinConfigPath() const;
    ShipCustomizationData* CustomizationData() const { return mCustomizationData.get(); }  // may be null
    ShipMasteryInfoData* MasteryInfoData() const { return mMasteryInfoData.get(); }        // may be null

    // Crews that were saved with a team. If null, the crews that are now on the ship apply.
    const CrewList* Crews() const { return mCrews ? &*mCrews : nullptr; }
    void SetCrews(CrewList crews) { mCrews = std::move(crews); }

    int Rarity() const override;
    int Star() const override { return mAttribute.Rank(); }
    std::string LocalizationName() const override;
    std::string LocalizationDesc() const override;
    std::string IconPath() const override;
    std::string CommonItemViewUrl() const override;
    std::string CommonItemStateViewUrl() const override;
    std::string CommonTransitionItemViewUrl() const override;

    // Includes level, rank, ascension and blessing, but no crews or player bonuses.
    float GetShipBaseAttribute(EnumShipInfoAttr attrType) const;

    float GetSkillsPower() const;
    float GetAuraAndFieldPower(protocol::BattleModeType battleModeType) const;
    // Only the flagship (index 0) has auras.
    std::vector<std::shared_ptr<ShipAuraSkillData>> FindShipAuraSkills(int shipIndex) const;
    bool IsAccessorySlotUnlock(int slot) const;

    // Null before the first calculation.
    ShipPower* Powers() const { return mPowers.get(); }
    ShipPower& NeedPowers();
    float TotalPower() const;
    uint32_t TotalPowerInt() const { return static_cast<uint32_t>(TotalPower()); }
    void UpdatePowerFromLocalCache(ShipPower::Record power);
    void UpdatePowerLater() { NeedPowers().UpdatePowerLater(); }

    void SetRank(int rank);
    void SetLevelAndRank(int level, int rank);  // also sets the ascension level to `rank`
    void AddRank(int rank);
    int AddExp(int addExp);              // returns how much experience was used
    int GetNeedExpFromMaxLevel() const;  // experience that the ship still needs to reach the level limit of its rank

    // Applies values that the server has confirmed. Call UpdatePowerImmediatelyAndSaveToLocalCache afterwards.
    void OnUpgrade(int level, int rank, int exp, int ascensionLevel);
    void OnUpgrade(const ShipItemData& upgraded);
    void OnUpgrade(int blessingLvId);
    using SkillInfos = google::protobuf::RepeatedPtrField<protocol::ShipSkillInfo>;
    void UpdateSkills(const SkillInfos& skillInfos);

    int GetNatureScrollCount(int index) const;
    using NatureScrollInfos = google::protobuf::RepeatedPtrField<protocol::ShipInfo_NatureScrollInfo>;
    void UpdateNatureScrolls(const NatureScrollInfos& natureScrolls);
    template <class Message>
    void UpdateShipMasteryInfo(const Message& message) {
        if (!mMasteryInfoData) mMasteryInfoData = std::make_shared<ShipMasteryInfoData>();
        mMasteryInfoData->UpdateMasteryInfo(message);
    }

private:
    ShipItemData(uint64_t id, item_raw* itemRaw) : CommonItemData(id, itemRaw, 1) {}
    void Init(const ShipDevelopment& development, ship_info_raw* shipInfoRaw);
    void SetLevel(int level, int rank);  // limits the level by the rank, or by the limit for enemies
    void AddAllSkills(bool maxLevel);
    void SetSkillLevel(uint32_t index, int level);

    int mExp = 0;
    int mAscensionLevel = 0;
    int mBlessingLvId = 0;
    ship_info_raw* mShipInfoRaw = nullptr;
    ShipLevelRankAttribute mAttribute;
    std::shared_ptr<protocol::ShipInfo> mShipInfo;
    std::shared_ptr<SkillList> mSkills = std::make_shared<SkillList>();
    std::unique_ptr<ShipPower> mPowers;
    std::unique_ptr<ShipCustomizationData> mCustomizationData;
    std::shared_ptr<ShipMasteryInfoData> mMasteryInfoData;
    std::optional<CrewList> mCrews;
};

using ShipItemList = std::vector<std::shared_ptr<ShipItemData>>;
