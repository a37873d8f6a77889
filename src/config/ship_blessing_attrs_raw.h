// Bonuses of a blessing level: one change for every ship, and another for ships of higher rarities.
#pragma once

#include "config/ship_blessing_attrs_columns.h"

struct ship_blessing_attrs_raw : Record<ship_blessing_attrs_raw, ship_blessing_attrs_columns> {
    // Ids of change_attributes rows, 0 for none.
    int CommonChangeAttrId() const { return ChangeAttrId(0); }
    int GetExtraChangeAttrId(int rarity) const { return rarity >= 4 && rarity <= 6 ? ChangeAttrId(rarity - 3) : 0; }
    bool HasExtraChangeAttr(int rarity) const { return GetExtraChangeAttrId(rarity) > 0; }

    // Returns the ids of all attributes that blessings change.
    static std::vector<int> GetAvailableAttributes();

private:
    int ChangeAttrId(size_t index) const { return index < change_attrs.size() ? change_attrs[index] : 0; }
};
