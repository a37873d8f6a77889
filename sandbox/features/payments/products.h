// What is sold for money. Each feature enters what it sells:
//
//     GATHERED(Products& products) { products.Sell(protocol::ReGoldCard, {OrderGoldCard, HandOverGoldCard}); }
#pragma once

#include <map>

#include "protocol/shop/recharge_orders.pb.h"

namespace sandbox {

struct Player;

// The id is the entrance's own: of a shop row, a bundle, an activity, or what is paid.
struct Product {
    // Gives the recharge id that has to be paid. It refuses whatever he may not buy now: later it is too late.
    uint32_t (*order)(Player& player, uint32_t id);

    // It has been paid, so he gets it in any case. The notice takes what the client has to know.
    void (*handOver)(Player& player, uint32_t id, protocol::RechargeSuccessNtfMsg& notice);
};

class Products {
public:
    void Sell(protocol::RechargeEntrance entrance, const Product& product) { mProducts[entrance] = product; }
    static const Product& Of(protocol::RechargeEntrance entrance);  // refuses what nobody sells

private:
    std::map<protocol::RechargeEntrance, Product> mProducts;
};

// The deed: it has been paid, and he has it. In cents.
struct PaidMoney {
    const protocol::RechargeInfo& purchase;
};

}  // namespace sandbox
