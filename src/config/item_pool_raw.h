// Pools from which the server draws random rewards.
#pragma once

#include "config/item_pool_columns.h"

struct item_pool_raw : Record<item_pool_raw, item_pool_columns> {
    static const std::vector<item_pool_raw*>& GetItemPoolItems(int itemPoolId);
};
