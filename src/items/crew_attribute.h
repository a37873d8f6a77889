#pragma once

#include "config/attributes.h"

#include <string>

struct change_attributes_raw;

struct CrewAttribute {
    EnumShipInfoAttr AttrType = EnumShipInfoAttr::HP;
    float Value = 0;           // percentages are stored as fractions
    int AttrAddValueType = 0;  // 0 for a fixed amount, 1 for a percentage
    int Level = 0;             // how many times a minor attribute was improved
    int CrewAttrType = 0;      // type number from the crew tables
    int Slot = 0;              // index of the minor attribute, or of the one that an enchantment improves
    int ChangeAttrId = 0;      // id of the change_attributes row that contains the value
    bool IsMaxChange = false;  // true for an enchantment with the highest possible value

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
