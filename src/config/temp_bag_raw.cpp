#include "config/temp_bag_raw.h"

#include <fmt/format.h>

#include "base/text.h"
#include "items/common_item_data.h"

void temp_bag_raw::GetRewardList(int id, CommonItemList& rewards) {
    const temp_bag_raw* row = id > 0 ? GetData(id) : nullptr;
    if (!row || row->items.empty()) return;
    const auto parts = Split(row->items, ',');  // item, number, item, number…
    for (size_t i = 0; i < parts.size(); i += 2) {
        const auto item = ToInt(parts[i]), count = ToInt(i + 1 < parts.size() ? parts[i + 1] : "");
        if (!item || !count)
            throw std::runtime_error(fmt::format("temp_bag_raw, row {}, items: cannot read {}", id, row->items));
        if (auto reward = CommonItemData::CreateCommonItemData(*item, *count)) rewards.push_back(std::move(reward));
    }
}
