// Pools from which the server draws random rewards. Windows show what they can contain.
#pragma once

#include "config/item_list.h"
#include "config/item_pool_columns.h"

struct item_pool_raw : Record<item_pool_raw, item_pool_columns> {
    static void InitItemsPool();  // prepares the items of all pools

    static const std::vector<item_pool_raw*>& GetItemPoolItems(int itemPoolId);
    static const CommonItemList* GetItemPoolCommonItems(int itemPoolId);  // null for an unknown pool

    // Adds what one row can yield: its item, or the contents of its package or pool.
    static void CollectCommonItemsFromPool(const item_pool_raw* pool, CommonItemList& items);
};
