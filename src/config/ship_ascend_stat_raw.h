// Bonuses for each ascension level of a ship.
#pragma once

#include <array>

#include "config/attributes.h"
#include "config/ship_ascend_stat_columns.h"

// Total bonus of all levels up to a given one.
struct ShipAscendAttrsAddition {
    std::array<float, Attributes::EnumShipInfoAttrBaseCount> fixed{};
    std::array<float, Attributes::EnumShipInfoAttrBaseCount> percent{};

    float GetAttrFixedAddition(EnumShipInfoAttr type) const {
        return type > EnumShipInfoAttr::AIR_EVADE ? 0 : fixed[static_cast<int>(type)];
    }
    float GetAttrPercentAddition(EnumShipInfoAttr type) const {
        return type > EnumShipInfoAttr::AIR_EVADE ? 0 : percent[static_cast<int>(type)];
    }
};

struct ship_ascend_stat_raw : Record<ship_ascend_stat_raw, ship_ascend_stat_columns> {
    static void ForceInit();

    // Null below the first level. Types and levels beyond the last count as the last.
    static const ShipAscendAttrsAddition* GetAscendAttrsAddition(int ascendType, int ascendLevel);

    static ship_ascend_stat_raw* GetAscendStatRaw(int ascendType, int ascendLevel) {
        return GetData(ascendType * 100 + ascendLevel);
    }
};
