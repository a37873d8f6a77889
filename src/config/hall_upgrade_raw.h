// Upgrades of the Great Hall. Each level strengthens all ships of one colour.
#pragma once

#include "config/change_attributes_raw.h"
#include "config/hall_upgrade_columns.h"

struct hall_upgrade_raw : Record<hall_upgrade_raw, hall_upgrade_columns> {
    static void ForceInit();

    using Record::GetData;
    static hall_upgrade_raw* GetData(int upgradeId, int upgradeLevel);  // null if there is no such row

    change_attributes_raw* ChangeAttrInfo() const { return change_attributes_raw::GetData(change_attr); }

    static inline int UPGRADE_TYPE_COUNT = 0;
    static inline int MAX_UPGRADE_LEVEL = 0;
};
