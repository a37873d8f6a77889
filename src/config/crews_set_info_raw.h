// Bonuses for several crews of one set on the same ship.
#pragma once

#include "config/crews_set_info_columns.h"
#include "config/row_index.h"

struct crews_set_info_raw : Record<crews_set_info_raw, crews_set_info_columns> {
    static constexpr int ACCESSORY_SET_TYPE_START = 500;
    static constexpr int UNIVERSAL_ACCESSORY_NATION = 99;

    static const std::vector<crews_set_info_raw*>& GetCrewsSetListBySetType(int setType) {
        static RowIndex<crews_set_info_raw> bonusesBySet(&crews_set_info_raw::set_type);
        return bonusesBySet[setType];
    }
    static crews_set_info_raw* GetCrewSetInfoRaw(int crewSetType, int crewSetBonusCount) {
        return GetData(crewSetType * 10 + crewSetBonusCount);
    }
};
