// Blessings for ships. A ship can have one at a time.
#pragma once

#include <string>
#include <unordered_set>

#include "config/ship_blessing_info_columns.h"

struct ship_blessing_info_raw : Record<ship_blessing_info_raw, ship_blessing_info_columns> {
    std::string IconPath() const;
    std::string LocalizedName() const;
    std::string LocalizedDesc() const;
    std::string LocalizedColoredName() const;  // in the colour of the lowest rarity whose ships can have the blessing
    bool Enabled() const { return enabled > 0; }

    static std::string GetBlessingTypeName(int type);
    static bool IsAvailableRarity(int rarity);  // whether any blessing supports ships of this rarity

    // Returns all types in the order of the table. Fills in the types that have a selectable blessing.
    static std::vector<int> GetBlessingTypeList(std::unordered_set<int>& enabledBlessingTypes);
    static std::vector<ship_blessing_info_raw*> GetBlessingInfoList(int type);
};
