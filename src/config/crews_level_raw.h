// What it costs to bring a crew or an accessory to a level.
#pragma once

#include "config/crews_level_columns.h"
#include "config/item_list.h"

struct crews_level_raw : Record<crews_level_raw, crews_level_columns> {
    // Null for a level that does not exist.
    static std::shared_ptr<CommonItemData> GetPrice(int toLv, int star);
    static std::shared_ptr<CommonItemData> GetAccessoryPrice(int toLv, int star);
};
