// The nodes of a ship's mastery tree.
#pragma once

#include "config/attributes.h"
#include "config/mastery_info_columns.h"

struct mastery_info_raw : Record<mastery_info_raw, mastery_info_columns> {
    static int GetMasteryRowIndex(int id) { return id / 10 % 10; }

    float GetAttrPercentBonus(EnumShipInfoAttr attrType) const;
    float GetAttrFixedBonus(EnumShipInfoAttr attrType) const;
};
