// A change of one attribute, for example by a crew, a blessing or a skill.
#pragma once

#include <vector>

#include "config/attributes.h"
#include "config/change_attributes_columns.h"

struct change_attributes_raw : Record<change_attributes_raw, change_attributes_columns> {
    EnumShipInfoAttr ShipAttrType() const { return Attributes::IntToEnum(attributes_id); }
    bool IsPercentValue() const { return type > 0; }  // a fraction: 0.05 is 5 %

    // Returns the absolute change of the attribute; 0 if the row changes another one, or by a percentage.
    float GetShipAttributeChange(EnumShipInfoAttr attrType) const {
        return type == 0 && attrType == ShipAttrType() ? value : 0;
    }
    float GetShipAttributeChangePercent(EnumShipInfoAttr attrType) const {
        return type == 1 && attrType == ShipAttrType() ? value : 0;
    }

    void Initialize(int attrId, bool isPercentage, float attrValue) {
        attributes_id = attrId;
        type = isPercentage;
        value = attrValue;
    }

    static const std::vector<int>& GetValueTypeList() {
        static const std::vector<int> types{0, 1};  // 0: absolute value, 1: percentage
        return types;
    }
};
