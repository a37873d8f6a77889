#include "config/item_pool_raw.h"

#include "config/row_index.h"

const std::vector<item_pool_raw*>& item_pool_raw::GetItemPoolItems(int itemPoolId) {
    static RowIndex<item_pool_raw> byPool(&item_pool_raw::Pool_id);
    return byPool[itemPoolId];
}
