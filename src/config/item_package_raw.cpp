#include "config/item_package_raw.h"

#include "config/item_pool_raw.h"
#include "config/item_raw.h"
#include "items/item_kinds.h"
#include "protocol/battle/battle_team.pb.h"

namespace {

struct Entry {
    int id;
    int count;
};

std::vector<Entry> Entries(const item_package_raw& row) {
    std::vector<Entry> entries{{row.item1_id, row.item1_num}, {row.item2_id, row.item2_num},
                               {row.item3_id, row.item3_num}, {row.item4_id, row.item4_num},
                               {row.item5_id, row.item5_num}, {row.item6_id, row.item6_num},
                               {row.item7_id, row.item7_num}, {row.item8_id, row.item8_num},
                               {row.item9_id, row.item9_num}, {row.item10_id, row.item10_num}};
    std::erase_if(entries, [](const Entry& entry) { return entry.id < 1; });
    return entries;
}

}  // namespace

UniversalItemList item_package_raw::GetPackageItemDataList(int amount) const {
    UniversalItemList items;
    for (const auto& [id, count] : Entries(*this))
        if (count > 0) items.push_back(std::make_shared<UniversalItemData>(id, count * amount));
    return items;
}

UniversalItemList item_package_raw::GetNeedResourceItemList(int amount) const {
    UniversalItemList items = GetPackageItemDataList(amount);
    std::erase_if(items, [](const auto& item) { return item->ItemType() != protocol::ITEM_TYPE_Res; });
    return items;
}

UniversalItemList item_package_raw::GetNeedConsumeItemList(int amount) const {
    UniversalItemList items = GetPackageItemDataList(amount);
    std::erase_if(items, [](const auto& item) { return item->ItemType() == protocol::ITEM_TYPE_Res; });
    return items;
}

CommonItemList item_package_raw::GetPackageCommonItemDataList(int ignoreId, int amount) const {
    CommonItemList items;
    for (const auto& [id, count] : Entries(*this))
        if (count > 0 && id != ignoreId)
            if (auto item = CommonItemData::CreateCommonItemData(id, count * amount)) items.push_back(std::move(item));
    return items;
}

void item_package_raw::CollectCommonItemsFromPackage(const item_package_raw* package, CommonItemList& items) {
    if (!package) return;
    for (const auto& [id, count] : Entries(*package)) {
        item_raw* row = item_raw::GetData(id);
        if (!row) continue;
        const CommonItemList* pool =
            row->type == protocol::ITEM_TYPE_Pool ? item_pool_raw::GetItemPoolCommonItems(row->relate_id) : nullptr;
        if (row->type == protocol::ITEM_TYPE_Package) CollectCommonItemsFromPackage(GetData(row->relate_id), items);
        else if (pool && !pool->empty()) items.insert(items.end(), pool->begin(), pool->end());
        else if (auto item = CommonItemData::CreateCommonItemData(row, count)) items.push_back(std::move(item));
    }
}
