/*
 * Builds items from both goods lists and derives the plain rewards from that result, so both
 * functions skip the same goods.
 */
#include "items/activity_goods.h"

#include "items/common_item_data.h"

std::vector<ActivityGoodsItem> GoodsItems(const ActivityGoods& goods, const ActivityGoods& goodsInTempBag) {
    std::vector<ActivityGoodsItem> items;
    for (const ActivityGoods* list : {&goods, &goodsInTempBag})
        for (const auto& each : *list)
            if (auto item = CommonItemData::CreateCommonItemData(each))
                items.push_back({std::move(item), each.goods_special() != 0});
    return items;
}

CommonItemList GoodsRewards(const ActivityGoods& goods, const ActivityGoods& goodsInTempBag) {
    CommonItemList rewards;
    // The temporary vector lives until the loop ends, so its pointers can be moved out.
    for (ActivityGoodsItem& goodsItem : GoodsItems(goods, goodsInTempBag)) rewards.push_back(std::move(goodsItem.Item));
    return rewards;
}
