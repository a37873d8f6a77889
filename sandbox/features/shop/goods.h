#pragma once

#include "sandbox/books/books.h"
#include "sandbox/books/temporary_bag.h"

namespace sandbox {

// Grants the contents of a product, which can be any message with the lists goods and goods_in_temp_bag.
template <class Sold>
void GrantGoods(Player& player, const Sold& sold, protocol::ItemChgSource source) {
    Grant(player, ToItems(sold.goods()), source);
    LeaveInTemporaryBag(player, ToItems(sold.goods_in_temp_bag()));
}

}  // namespace sandbox
