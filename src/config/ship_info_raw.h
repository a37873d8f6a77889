// A kind of ship: what it looks like, what it can do, and how it grows.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "config/attributes.h"
#include "config/ship_info_columns.h"

struct attribute_raw;
struct item_package_raw;
struct ship_special_attributes_raw;
struct skill_info_raw;

// An attribute of a kind of ship, and how it grows with rank and level.
struct ShipUpgradeAttrInfo {
    EnumShipInfoAttr AttrType = EnumShipInfoAttr::HP;
    attribute_raw* AttributeRaw = nullptr;
    float mBaseValue = 0;

    float GetBaseValue() const { return mBaseValue; }
    float GetValue(int rank, int level) const;
    std::string Name() const;
    std::string Url() const;
};

// A trait that a ship unlocks at a rank.
struct ShipSpecialAttribute {
    int Rank;
    ship_special_attributes_raw* SpecialAttributesRaw;

    std::string Icon() const;
};

struct ship_info_raw : Record<ship_info_raw, ship_info_columns> {
    std::string PrefabPath() const;
    std::string IconPath() const;
    std::string LargeIconPath() const;
    std::string ShipTypeIconPath() const;  // a picture of the UI, not a file
    std::string ShipColorIconPath() const;
    std::string ShipNationIconPath() const;

    std::string LocalizationName() const;
    std::string LocalizationDesc() const;
    std::string LocalizationTag() const;

    bool IsHighRarity() const;

    // Without gaps: the server counts skills by their place in this list.
    const std::vector<skill_info_raw*>& GetSkills();

    // Columns such as trait_3 and cost_rank_3 hold them for rank 3. The table may have none.
    std::vector<ShipSpecialAttribute> GetSpecialAttributes() const;
    item_package_raw* GetUpgradeRankCostPackageRaw(int currentRank) const;

    ShipUpgradeAttrInfo GetUpgradeAttrInfo(EnumShipInfoAttr attrType);  // empty when the ship has none
    std::vector<ShipUpgradeAttrInfo> GetUpgradeAttrInfoList();          // those that grow, as they are shown

private:
    const std::map<EnumShipInfoAttr, ShipUpgradeAttrInfo>& UpgradeAttrInfos();

    std::optional<std::vector<skill_info_raw*>> mSkills;
    std::map<EnumShipInfoAttr, ShipUpgradeAttrInfo> mUpgradeAttrInfoDic;
};
