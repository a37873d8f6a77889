#include "config/mastery_info_raw.h"

#include "config/change_attributes_raw.h"

namespace {

float Bonus(int changeId, EnumShipInfoAttr attrType, bool isPercentage) {
    const change_attributes_raw* change = changeId > 0 ? change_attributes_raw::GetData(changeId) : nullptr;
    return change && change->ShipAttrType() == attrType && change->IsPercentValue() == isPercentage ? change->value : 0;
}

}  // namespace

float mastery_info_raw::GetAttrPercentBonus(EnumShipInfoAttr attrType) const {
    return Bonus(change_attribute, attrType, true);
}
float mastery_info_raw::GetAttrFixedBonus(EnumShipInfoAttr attrType) const {
    return Bonus(change_attribute, attrType, false);
}
