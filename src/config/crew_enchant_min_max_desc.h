// The range of values that one type of enchantment can give a crew.
#pragma once

#include <string>

#include "config/attributes.h"

struct crew_enchant_min_max_desc {
    int EnchantType = 0;
    EnumShipInfoAttr AttrType = EnumShipInfoAttr::HP;
    float MinValue = 0;
    float MaxValue = 0;
    bool IsPercentValue = false;

    std::string LocalizationTitle() const;
    std::string LocalizationDesc() const;
    std::string LocalizationAttrChange() const;
};
