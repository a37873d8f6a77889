#include "config/item_pool_raw.h"

#include "config/item_package_raw.h"
#include "config/item_raw.h"
#include "config/row_index.h"
#include "items/common_item_data.h"
#include "protocol/battle/battle_team.pb.h"

namespace {

std::unordered_map<int, CommonItemList> itemsByPool;

}  // namespace

void item_pool_raw::InitItemsPool() {
    itemsByPool.clear();
    for (const item_pool_raw* row : GetDataList()) {
        CommonItemList& items = itemsByPool[row->Pool_id];
        if (auto item = CommonItemData::CreateCommonItemData(row->item_id, row->item_num))
            items.push_back(std::move(item));
    }
}

const std::vector<item_pool_raw*>& item_pool_raw::GetItemPoolItems(int itemPoolId) {
    static RowIndex<item_pool_raw> byPool(&item_pool_raw::Pool_id);
    return byPool[itemPoolId];
}

const CommonItemList* item_pool_raw::GetItemPoolCommonItems(int itemPoolId) {
    const auto found = itemsByPool.find(itemPoolId);
    return found == itemsByPool.end() ? nullptr : &found->second;
}

void item_pool_raw::CollectCommonItemsFromPool(const item_pool_raw* pool, CommonItemList& items) {
    item_raw* row = pool ? item_raw::GetData(pool->item_id) : nullptr;
    if (!row) return;
    if (row->type == protocol::ITEM_TYPE_Package) {
        item_package_raw::CollectCommonItemsFromPackage(item_package_raw::GetData(row->relate_id), items);
    } else if (row->type == protocol::ITEM_TYPE_Pool) {
        if (const CommonItemList* inner = GetItemPoolCommonItems(row->relate_id))
            items.insert(items.end(), inner->begin(), inner->end());
    } else if (auto item = CommonItemData::CreateCommonItemData(row, pool->item_num)) {
        items.push_back(std::move(item));
    }
}
