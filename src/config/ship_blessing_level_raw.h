// The levels of each blessing. Each level adds to the bonuses of the lower ones.
#pragma once

#include <map>
#include <string>

#include "config/attributes.h"
#include "config/ship_blessing_level_columns.h"

struct ship_blessing_level_raw : Record<ship_blessing_level_raw, ship_blessing_level_columns> {
    std::string LocalizedDesc() const;
    std::string LocalizedDetailDesc() const;

    // Total bonus up to a level, by attribute id.
    static std::map<int, float> GetTotalChangeAttrs(int blessingId, int level, int rarity);

    // blessingLvId: blessing id * 100 + level. valueType: 1 for percent, 0 for fixed.
    static float GetBlessingAttrAddition(EnumShipInfoAttr type, int blessingLvId, int rarity, int valueType);
    static float GetBlessingAttrPercentAddition(EnumShipInfoAttr type, int blessingLvId, int rarity);
    static float GetBlessingAttrFixedAddition(EnumShipInfoAttr type, int blessingLvId, int rarity);
};
