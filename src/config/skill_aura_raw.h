// Auras: skills that raise ships' attributes during a whole battle.
#pragma once

#include "config/attributes.h"
#include "config/skill_aura_columns.h"

struct ship_info_raw;

struct skill_aura_raw : Record<skill_aura_raw, skill_aura_columns> {
    // Whether the aura works for a ship in this slot of the formation.
    bool IsAuraAvailable(int positionIndex, int battleModeType, bool isLimitTimeAction = false) const;

    bool CanAffectShip(const ship_info_raw* ship) const;

    // fleet: for auras that grow with the number of ships of some nations; may be null.
    float GetAdditionalAttr(EnumShipInfoAttr attrType, const ship_info_raw* ship, float baseValue,
                            float currentBasicValue, const std::vector<ship_info_raw*>* fleet) const;
};
