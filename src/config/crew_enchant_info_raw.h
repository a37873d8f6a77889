// Enchantments: items that improve a minor attribute of a crew.
#pragma once

#include <map>

#include "config/crew_enchant_info_columns.h"
#include "config/crew_enchant_min_max_desc.h"

struct crew_enchant_info_raw : Record<crew_enchant_info_raw, crew_enchant_info_columns> {
    static void ForceInit();

    static const std::map<int, crew_enchant_min_max_desc>& EnchantTypeDesc();
    static std::string GetEnchantIconPath(int enchantType);

    // Returns the change_attributes id of the strongest enchantment for crews with this number of stars, or 0 if there
    // is none.
    static int GetMaxAttrValue(int crewStar, int attrType);

    std::string GetAttrDesc() const;  // "2 - 5%"; empty if there are no values
};
