/*
 * Expands config packages and pools into lists of items. The package functions read their slots
 * through Entries; the Collect functions also follow packages and pools inside each other. Pools
 * are answered from itemsByPool, which InitItemsPool fills from the config, so it must run before
 * a pool is looked up and again when that config changes.
 */
#include "items/item_packages.h"

#include "config/item_package_raw.h"
#include "config/item_pool_raw.h"
#include "config/item_raw.h"
#include "items/item_kinds.h"
#include "protocol/item/item_types.pb.h"

namespace {

std::unordered_map<int, CommonItemList> itemsByPool;

struct PackageEntry {
    int id;
    int count;
};

std::vector<PackageEntry> Entries(const item_package_raw& row) {
    std::vector<PackageEntry> entries{{row.item1_id, row.item1_num}, {row.item2_id, row.item2_num},
                                      {row.item3_id, row.item3_num}, {row.item4_id, row.item4_num},
                                      {row.item5_id, row.item5_num}, {row.item6_id, row.item6_num},
                                      {row.item7_id, row.item7_num}, {row.item8_id, row.item8_num},
                                      {row.item9_id, row.item9_num}, {row.item10_id, row.item10_num}};
    // Slots with an id below 1 are unused, so the callers get just the filled ones, in slot order.
    std::erase_if(entries, [](const PackageEntry& entry) { return entry.id < 1; });
    return entries;
}

}  // namespace

UniversalItemList GetPackageItemDataList(const item_package_raw& package, int amount) {
    UniversalItemList items;
    for (const auto& [id, count] : Entries(package))
        if (count > 0) items.push_back(std::make_shared<UniversalItemData>(id, count * amount));
    return items;
}

UniversalItemList GetNeedResourceItemList(const item_package_raw& package, int amount) {
    UniversalItemList items = GetPackageItemDataList(package, amount);
    // Keeps the resources; GetNeedConsumeItemList keeps the rest, so the two lists together cover
    // the package.
    std::erase_if(items, [](const auto& item) { return item->ItemType() != protocol::ITEM_TYPE_Res; });
    return items;
}

UniversalItemList GetNeedConsumeItemList(const item_package_raw& package, int amount) {
    UniversalItemList items = GetPackageItemDataList(package, amount);
    std::erase_if(items, [](const auto& item) { return item->ItemType() == protocol::ITEM_TYPE_Res; });
    return items;
}

CommonItemList ItemsOfPackage(int packageId) {
    const item_package_raw* package = item_package_raw::GetData(packageId);
    return package ? GetPackageCommonItemDataList(*package, 1) : CommonItemList();
}

CommonItemList GetPackageCommonItemDataList(const item_package_raw& package, int amount) {
    // An ignoreId of 0 leaves nothing out, because Entries has already dropped ids below 1.
    return GetPackageCommonItemDataList(package, 0, amount);
}

// Unlike GetPackageItemDataList, this builds the items through CreateCommonItemData and leaves out
// those that come back null.
CommonItemList GetPackageCommonItemDataList(const item_package_raw& package, int ignoreId, int amount) {
    CommonItemList items;
    for (const auto& [id, count] : Entries(package))
        if (count > 0 && id != ignoreId)
            if (auto item = CommonItemData::CreateCommonItemData(id, count * amount)) items.push_back(std::move(item));
    return items;
}

void CollectCommonItemsFromPackage(const item_package_raw* package, CommonItemList& items) {
    if (!package) return;
    for (const auto& [id, count] : Entries(*package)) {
        item_raw* row = item_raw::GetData(id);
        if (!row) continue;
        // A pool that is unknown or empty does not expand; its entry is then added as an ordinary
        // item.
        const CommonItemList* pool =
            row->type == protocol::ITEM_TYPE_Pool ? GetItemPoolCommonItems(row->relate_id) : nullptr;
        if (row->type == protocol::ITEM_TYPE_Package)
            CollectCommonItemsFromPackage(item_package_raw::GetData(row->relate_id), items);
        else if (pool && !pool->empty()) items.insert(items.end(), pool->begin(), pool->end());
        else if (auto item = CommonItemData::CreateCommonItemData(row, count)) items.push_back(std::move(item));
    }
}

void InitItemsPool() {
    itemsByPool.clear();
    for (const item_pool_raw* row : item_pool_raw::GetDataList()) {
        // The list is created even if none of its items can be, so a known pool gives an empty
        // list rather than null.
        CommonItemList& items = itemsByPool[row->Pool_id];
        if (auto item = CommonItemData::CreateCommonItemData(row->item_id, row->item_num))
            items.push_back(std::move(item));
    }
}

// The pointer leads into itemsByPool and is invalid after the next InitItemsPool, so the functions
// here copy from it at once.
const CommonItemList* GetItemPoolCommonItems(int itemPoolId) {
    const auto found = itemsByPool.find(itemPoolId);
    return found == itemsByPool.end() ? nullptr : &found->second;
}

// Expands one pool row. A nested pool adds its prepared items; here, in contrast to packages, an
// unknown or empty one adds nothing.
void CollectCommonItemsFromPool(const item_pool_raw* pool, CommonItemList& items) {
    item_raw* row = pool ? item_raw::GetData(pool->item_id) : nullptr;
    if (!row) return;
    if (row->type == protocol::ITEM_TYPE_Package) {
        CollectCommonItemsFromPackage(item_package_raw::GetData(row->relate_id), items);
    } else if (row->type == protocol::ITEM_TYPE_Pool) {
        if (const CommonItemList* inner = GetItemPoolCommonItems(row->relate_id))
            items.insert(items.end(), inner->begin(), inner->end());
    } else if (auto item = CommonItemData::CreateCommonItemData(row, pool->item_num)) {
        items.push_back(std::move(item));
    }
}
