// The levels of each blessing. A ship has the gains of its level and of all below it.
#pragma once

#include <map>
#include <string>

#include "config/attributes.h"
#include "config/ship_blessing_level_columns.h"

struct ship_blessing_level_raw : Record<ship_blessing_level_raw, ship_blessing_level_columns> {
    std::string LocalizedDesc() const;
    std::string LocalizedDetailDesc() const;

    // For the screens: all that a blessing gives up to a level, by the id of the attribute's row.
    static std::map<int, float> GetTotalChangeAttrs(int blessingId, int level, int rarity);

    // blessingLvId: id of the blessing * 100 + level. valueType: 1 for percent, 0 for fixed.
    static float GetBlessingAttrAddition(EnumShipInfoAttr type, int blessingLvId, int rarity, int valueType);
    static float GetBlessingAttrPercentAddition(EnumShipInfoAttr type, int blessingLvId, int rarity);
    static float GetBlessingAttrFixedAddition(EnumShipInfoAttr type, int blessingLvId, int rarity);
};
