// A kind of ship: appearance, abilities and growth.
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

// A ship's attribute, and its growth with rank and level.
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
    std::string ShipTypeIconPath() const;  // address of an image in a UI package: ui://…
    std::string ShipColorIconPath() const;
    std::string ShipNationIconPath() const;

    std::string LocalizationName() const;
    std::string LocalizationDesc() const;
    std::string LocalizationTag() const;

    bool IsHighRarity() const;

    // Returns the ship's skills without empty entries, because the server refers to a skill by its index in this list.
    const std::vector<skill_info_raw*>& GetSkills();

    // The columns for rank 3 are trait_3 and cost_rank_3.
    std::vector<ShipSpecialAttribute> GetSpecialAttributes() const;
    item_package_raw* GetUpgradeRankCostPackageRaw(int currentRank) const;

    ShipUpgradeAttrInfo GetUpgradeAttrInfo(EnumShipInfoAttr attrType);  // empty if the ship doesn't have the attribute
    std::vector<ShipUpgradeAttrInfo> GetUpgradeAttrInfoList();          // attributes that grow, in display order

private:
    const std::map<EnumShipInfoAttr, ShipUpgradeAttrInfo>& UpgradeAttrInfos();

    std::optional<std::vector<skill_info_raw*>> mSkills;
    std::map<EnumShipInfoAttr, ShipUpgradeAttrInfo> mUpgradeAttrInfoDic;
};
