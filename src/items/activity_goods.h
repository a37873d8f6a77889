// What activities give and sell, as items. Operators publish it as ids and numbers.
#pragma once

#include <google/protobuf/repeated_field.h>

#include "items/item_list.h"
#include "protocol/operator_data/activity_config.pb.h"

using ActivityGoods = google::protobuf::RepeatedPtrField<protocol::ActivityGoodsItemRaw>;

struct ActivityGoodsItem {
    std::shared_ptr<CommonItemData> Item;
    bool IsSpecial;  // shown apart
};

// What goes into the temporary bag comes last. Goods whose item does not exist are left out.
std::vector<ActivityGoodsItem> GoodsItems(const ActivityGoods& goods, const ActivityGoods& goodsInTempBag = {});
CommonItemList GoodsRewards(const ActivityGoods& goods, const ActivityGoods& goodsInTempBag = {});
