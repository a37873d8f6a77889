// The shop for consumables, which are bought with another item.
#include "config/shop_raw.h"
#include "protocol/activity/checkin_and_shop.pb.h"
#include "sandbox/books/books.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

void BuyInShop(Player& player, const protocol::BuyShopItemReqMsg& request, protocol::BuyShopItemAckMsg&) {
    const auto& offer = RowOrRefuse<shop_raw>(request.id(), protocol::RcShopCfg);
    const int64_t times = CountOrRefuse(request.num());
    // The same checked count multiplies price and goods, in 64 bits. An offer of 5 items for 30,
    // requested 4 times, takes 120 and gives 20. The price is converted to int before it is
    // multiplied.
    Exchange(player, {{offer.price_item_id, static_cast<int>(offer.price_item_amount) * times}},
             {{offer.goods_item_id, offer.goods_item_amount * times}}, protocol::IcsBuyShopItem);
}

GATHERED(Handlers& handlers) { handlers.Add(BuyInShop); }

}  // namespace
}  // namespace sandbox
