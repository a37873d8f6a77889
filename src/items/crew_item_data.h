// A crew or an accessory, and its effects on its ship.
#pragma once

#include "items/common_item_data.h"
#include "items/crew_attribute.h"
#include "items/crew_set.h"

#include <span>

struct crews_info_raw;
struct crews_levelup_raw;
class CrewItemData;

namespace protocol {
class CrewInfo;
}

using CrewList = std::vector<std::shared_ptr<CrewItemData>>;

class CrewItemData : public CommonItemData {
public:
    static constexpr int PER_MINOR_NEED_LEVEL = 4;  // every 4 levels, a minor attribute is improved or added
    static constexpr int MAX_MINOR_ATTR_COUNT = 4;  // maximum number of initial minor attributes

    explicit CrewItemData(const protocol::CrewInfo& info);
    explicit CrewItemData(item_raw* row);  // creates a crew that is only displayed
    CrewItemData(crews_info_raw* row, int level);

    // Returns null for an empty slot or an unknown type.
    static std::shared_ptr<CrewItemData> FromServer(const protocol::CrewInfo& crew);

    void SetCrewInfo(const protocol::CrewInfo& info);
    void SetShip(uint64_t shipId) { mShipId = shipId; }
    uint64_t ShipId() const { return mShipId; }  // 0 if the crew is in the bag
    bool IsInstalled() const { return mShipId != 0; }

    // Returns a copy with additional experience.
    std::shared_ptr<CrewItemData> AddExp(int exp) const;

    int Rarity() const override;
    int Star() const override;
    std::string LocalizationName() const override;  // crews are named after their slot
    std::string IconPath() const override;
    std::string CommonItemViewUrl() const override;
    std::string CommonItemStateViewUrl() const override;
    std::string CommonTransitionItemViewUrl() const override;

    crews_info_raw* CrewsInfoRaw() const { return mCrewsInfoRaw; }
    const protocol::CrewInfo& CrewInfo() const { return *mCrewInfo; }
    const std::vector<CrewAttribute>& MainAttrList() const { return mMainAttrList; }
    const std::vector<CrewAttribute>& MinorAttrList() const { return mMinorAttrList; }
    const std::vector<CrewAttribute>& EnchantAttrList() const { return mEnchantAttrList; }
    // Row of the next level, or of the current one at the maximum level.
    crews_levelup_raw* LevelupRaw() const { return mLevelupRaw; }
    bool IsMaxLevel() const;
    bool IsAccessory() const;
    bool IsHasEnchant() const { return !mEnchantAttrList.empty(); }

    float GetMainAttributeChange(EnumShipInfoAttr attrType, int valueType) const;
    float GetMinorAttributeChange(EnumShipInfoAttr attrType, int valueType) const;
    float GetEnchantAttributeChange(EnumShipInfoAttr attrType, int valueType) const;
    float GetAttributeChange(EnumShipInfoAttr attrType, int valueType) const;
    int GetMinorAttributeNum(EnumShipInfoAttr attrType, int valueType) const;
    const CrewAttribute* GetMinorEnchantAttr(const CrewAttribute& minorAttr) const;
    bool IsSameCrew(const CommonItemData& other) const;  // true for the same type and attributes

    // Returns the total change by all these crews.
    static float GetAttributeChange(EnumShipInfoAttr attrType, int valueType, const CrewList& crews);
    static std::vector<int> CollectCrewsSetTypes(const CrewList& crews);
    static std::vector<CrewSetInfo> GetSetInfos(const CrewList& crews);

    // Adds the crews' changes to two arrays indexed by basic attribute.
    static void CollectAttrModifiers(std::span<float> fixed, std::span<float> percent, const CrewList& crews);
    static void CollectAttrList(std::span<float> fixed, std::span<float> percent,
                                const std::vector<CrewAttribute>& list);

private:
    void BuildMainAttributes();
    void BuildMinorAttributes();
    void StrengthenMinorAttribute(change_attributes_raw& step);
    void BuildEnchantAttributes();

    uint64_t mShipId = 0;
    std::shared_ptr<const protocol::CrewInfo> mCrewInfo;
    crews_info_raw* mCrewsInfoRaw = nullptr;
    crews_levelup_raw* mLevelupRaw = nullptr;
    std::vector<CrewAttribute> mMainAttrList;
    std::vector<CrewAttribute> mMinorAttrList;
    std::vector<CrewAttribute> mEnchantAttrList;
};

// Skips empty slots and crews of an unknown type.
template <class CrewInfos>
CrewList CrewsFromServer(const CrewInfos& infos) {
    CrewList crews;
    for (const protocol::CrewInfo& info : infos)
        if (auto crew = CrewItemData::FromServer(info)) crews.push_back(std::move(crew));
    return crews;
}
