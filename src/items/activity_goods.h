// Items that activities give or sell.
#pragma once

#include <google/protobuf/repeated_field.h>

#include "items/item_list.h"
#include "protocol/operator_data/activity_config.pb.h"

using ActivityGoods = google::protobuf::RepeatedPtrField<protocol::ActivityGoodsItemRaw>;

struct ActivityGoodsItem {
    std::shared_ptr<CommonItemData> Item;
    bool IsSpecial;  // whether the item is highlighted
};

// Converts goods to items. Goods for the temporary bag come last. Unknown items are skipped.
std::vector<ActivityGoodsItem> GoodsItems(const ActivityGoods& goods, const ActivityGoods& goodsInTempBag = {});
CommonItemList GoodsRewards(const ActivityGoods& goods, const ActivityGoods& goodsInTempBag = {});
