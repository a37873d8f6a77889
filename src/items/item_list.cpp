/*
 * Parses a text of items into shared item objects, stopping with an exception at the first
 * malformed entry.
 */
#include "items/item_list.h"

#include <fmt/core.h>

#include <stdexcept>

#include "base/text.h"
#include "base/trimmed.h"
#include "items/common_item_data.h"

CommonItemList ParseItemList(std::string_view text) {
    CommonItemList items;
    for (const std::string_view entry : Split(text, '|')) {
        if (IsBlank(entry)) continue;
        const auto parts = Split(entry, ',');
        // Parts after the second are ignored, so 1001,5,9 is read like 1001,5.
        const auto id = ToInt(parts[0]), count = ToInt(parts.size() > 1 ? parts[1] : "");
        if (!id || !count)
            throw std::runtime_error(fmt::format("'{}' is no list of items such as 1001,5|1002,1", text));
        items.push_back(CommonItemData::CreateCommonItemData(*id, *count));
    }
    return items;
}
