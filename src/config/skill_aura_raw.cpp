#include "config/skill_aura_raw.h"

#include <algorithm>

#include "base/log.h"
#include "config/change_attributes_raw.h"
#include "config/ship_limitation.h"

bool skill_aura_raw::IsAuraAvailable(int positionIndex, int battleModeType, bool isLimitTimeAction) const {
    const bool mode = isLimitTimeAction ? mode_sub_type == 2 || mode_limit.empty() : Admits(mode_limit, battleModeType);
    return mode && (aura_type == 1 || (aura_type == 0 && positionIndex == 0));
}

bool skill_aura_raw::CanAffectShip(const ship_info_raw* ship) const {
    return ship && Admits(nation_limit, ship->nation) && Admits(ship_type_limit, ship->ship_type) &&
           Admits(ship_color_limit, ship->color_type);
}

float skill_aura_raw::GetAdditionalAttr(EnumShipInfoAttr attrType, const ship_info_raw* ship, float baseValue,
                                        float currentBasicValue, const std::vector<ship_info_raw*>* fleet) const {
    if (!CanAffectShip(ship)) return 0;
    long factor = 1;
    if (fleet && !nation_multi.empty() && nation_multi[0] > 0)
        factor = std::ranges::count_if(*fleet,
                                       [&](const ship_info_raw* each) { return Admits(nation_multi, each->nation); });
    const float percentOf = stat_type == 1 ? currentBasicValue : baseValue;
    float sum = 0;
    for (const int id : arua_effect) {
        const change_attributes_raw& change = Need(change_attributes_raw::GetData(id), "attribute change of an aura");
        const float gain =
            change.GetShipAttributeChange(attrType) + change.GetShipAttributeChangePercent(attrType) * percentOf;
        sum += factor * std::max(gain, 0.0f);  // auras never lower attributes
    }
    return sum;
}
