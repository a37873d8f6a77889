// How ship attributes are displayed, and their weight in a ship's power.
#pragma once

#include <array>
#include <vector>

#include "config/attribute_columns.h"
#include "config/attributes.h"

struct attribute_raw : Record<attribute_raw, attribute_columns> {
    static void ForceInit();

    // Attributes that are columns of a ship's row, in the order of their enumeration.
    static const std::vector<attribute_raw*>& GetBasicAttrRawList();
    static int GetBasicAttrShowType(EnumShipInfoAttr basicAttrType);  // 0: a number; otherwise a percentage

    static const std::vector<attribute_raw*>& GetShowInShipViewAttrRawList();
    // Attributes that upgrades raise, in display order.
    static const std::vector<attribute_raw*>& GetShowInUpgradeViewAttrRawList();

    static inline std::array<float, Attributes::EnumShipInfoAttrBaseCount> sAttrPowerFactor{};
};
