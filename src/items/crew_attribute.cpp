/*
 * Describes one bonus of a crew, taken from a change_attributes row, and formats it for display.
 */
#include "items/crew_attribute.h"

#include "config/attribute_raw.h"
#include "config/attribute_text.h"
#include "config/change_attributes_raw.h"
#include "config/l_crew_raw.h"
#include "config/loc.h"

CrewAttribute::CrewAttribute(change_attributes_raw& change, int crewAttrType, int slot)
    : AttrType(change.ShipAttrType()),
      Value(change.value),
      AttrAddValueType(change.type),
      CrewAttrType(crewAttrType),
      Slot(slot),
      ChangeAttrId(change.id) {}

// AttrAddValueShowType() combines this with the value's own type by OR, so a fixed amount (0) of
// an attribute with show type 1 is shown as type 1.
int CrewAttribute::AttrValueShowType() const { return attribute_raw::GetBasicAttrShowType(AttrType); }

float CrewAttribute::GetAttributeChange(EnumShipInfoAttr attrType, int valueType) const {
    // A mismatch gives 0, so callers can add up a whole list without checking types.
    return AttrType == attrType && AttrAddValueType == valueType ? Value : 0;
}

std::string CrewAttribute::GetAttrTitle(int crewAttrType) {
    return Loc<l_crew_raw>(fmt::format("LOC_CREW_ATTR_TYPE_{}", crewAttrType));
}

std::string CrewAttribute::GetAttrTitle() const { return HotfixUtils::GetAttrLocName(AttrType); }

std::string CrewAttribute::GetAttrValueText() const {
    return HotfixUtils::GetAttrValueText(Value, AttrAddValueShowType(), true);
}
