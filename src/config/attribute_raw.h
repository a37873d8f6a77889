// The attributes of ships: how they are shown, and what they weigh in a ship's power.
#pragma once

#include <array>
#include <vector>

#include "config/attribute_columns.h"
#include "config/attributes.h"

struct attribute_raw : Record<attribute_raw, attribute_columns> {
    static void ForceInit();

    // The attributes that stand in a ship's row, in the order of their enumeration.
    static const std::vector<attribute_raw*>& GetBasicAttrRawList();
    static int GetBasicAttrShowType(EnumShipInfoAttr basicAttrType);  // 0 a number, else a percentage

    static const std::vector<attribute_raw*>& GetShowInShipViewAttrRawList();
    static const std::vector<attribute_raw*>& GetShowInUpgradeViewAttrRawList();  // those that grow, as they are shown

    static inline std::array<float, Attributes::EnumShipInfoAttrBaseCount> sAttrPowerFactor{};
};
