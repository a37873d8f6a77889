// One attribute that a crew gives its ship.
#pragma once

#include "config/attributes.h"

#include <string>

struct change_attributes_raw;

struct CrewAttribute {
    EnumShipInfoAttr AttrType = EnumShipInfoAttr::HP;
    float Value = 0;           // percentages are stored as fractions
    int AttrAddValueType = 0;  // 0 for a fixed amount, 1 for a percentage
    int Level = 0;             // how often a minor attribute was improved
    int CrewAttrType = 0;      // type number from the crew tables
    int Slot = 0;              // index of the minor attribute; for an enchantment, that of the attribute it improves
    int ChangeAttrId = 0;      // the change_attributes row of the value
    bool IsMaxChange = false;  // an enchantment with the highest value

    CrewAttribute() = default;
    CrewAttribute(change_attributes_raw& change, int crewAttrType, int slot = 0);

    bool IsPercentAttrAddValue() const { return AttrAddValueType == 1; }
    int AttrValueShowType() const;
    int AttrAddValueShowType() const { return AttrAddValueType | AttrValueShowType(); }
    float GetAttributeChange(EnumShipInfoAttr attrType, int valueType) const;

    std::string GetAttrTitle() const;
    std::string GetAttrValueText() const;
    static std::string GetAttrTitle(int crewAttrType);
};
