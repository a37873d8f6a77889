// One attribute that a crew gives its ship.
#pragma once

#include "config/attributes.h"

#include <string>

struct change_attributes_raw;

struct CrewAttribute {
    EnumShipInfoAttr AttrType = EnumShipInfoAttr::HP;
    float Value = 0;           // a fraction when it is a percentage
    int AttrAddValueType = 0;  // 0 a fixed amount, 1 a percentage
    int Level = 0;             // how often a minor attribute was strengthened
    int CrewAttrType = 0;      // its kind, as the crew tables number them
    int Slot = 0;              // the minor attribute's place; an enchantment has that of the attribute it improves
    int ChangeAttrId = 0;      // the change_attributes row of the value
    bool IsMaxChange = false;  // an enchantment that can't get better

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
