// Auras: skills that raise attributes of the ships around for a whole battle.
#pragma once

#include "config/attributes.h"
#include "config/skill_aura_columns.h"

struct ship_info_raw;

struct skill_aura_raw : Record<skill_aura_raw, skill_aura_columns> {
    // Whether it works for a ship in this slot of the formation. Special actions for a limited time have rules of their
    // own.
    bool IsAuraAvailable(int positionIndex, int battleModeType, bool isLimitTimeAction = false) const;

    bool CanAffectShip(const ship_info_raw* ship) const;

    // What it adds to an attribute of a ship. The fleet counts for auras that grow with ships of some nations; null
    // when there is none.
    float GetAdditionalAttr(EnumShipInfoAttr attrType, const ship_info_raw* ship, float baseValue,
                            float currentBasicValue, const std::vector<ship_info_raw*>* fleet) const;
};
