// The blessings that a ship can carry, one at a time.
#pragma once

#include <string>
#include <unordered_set>

#include "config/ship_blessing_info_columns.h"

struct ship_blessing_info_raw : Record<ship_blessing_info_raw, ship_blessing_info_columns> {
    std::string IconPath() const;
    std::string LocalizedName() const;
    std::string LocalizedDesc() const;
    std::string LocalizedColoredName() const;  // in the colour of the lowest rarity that can take it
    bool Enabled() const { return enabled > 0; }

    static std::string GetBlessingTypeName(int type);
    static bool IsAvailableRarity(int rarity);  // whether there is a blessing for it

    // All types in the order of the table, and which of them have a blessing that can be chosen.
    static std::vector<int> GetBlessingTypeList(std::unordered_set<int>& enabledBlessingTypes);
    static std::vector<ship_blessing_info_raw*> GetBlessingInfoList(int type);
};
