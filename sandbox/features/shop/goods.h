// Grants the contents of products: some go to the bag, others to the temporary bag.
#pragma once

#include "sandbox/books/books.h"
#include "sandbox/books/temporary_bag.h"

namespace sandbox {

template <class Goods>
Items ToItems(const Goods& goods, int64_t times = 1) {
    Items items;
    for (const auto& one : goods) items.push_back({one.goods_id(), one.goods_num() * times});
    return items;
}

// For any record with the lists goods and goods_in_temp_bag.
template <class Sold>
void GrantGoods(Player& player, const Sold& sold, protocol::ItemChgSource source) {
    Grant(player, ToItems(sold.goods()), source);
    for (const Item& item : ToItems(sold.goods_in_temp_bag())) LeaveInTemporaryBag(player, item);
}

}  // namespace sandbox
