// Everything that is sold for money. Each feature registers its products:
//
//     GATHERED(Products& products) { products.Sell(protocol::ReGoldCard, {OrderGoldCard, HandOverGoldCard}); }
#pragma once

#include <algorithm>
#include <map>
#include <string>
#include <vector>

#include "base/names.h"
#include "protocol/shop/recharge_orders.pb.h"

namespace sandbox {

struct Player;

// An order for a product. Stores the bundle contents that the player has chosen, because the choice may change, and the
// activity may end, before the payment.
struct Order {
    protocol::RechargeInfo info;
    uint32_t time = 0;
    protocol::RechargeBundleItemPersonalDetailInfo chosen;
    std::vector<std::string> granted;  // ids of the purchases that were granted
    FIELDS(info, time, chosen, granted)

    uint32_t Id() const { return info.entrance_cfg_id(); }  // id of a shop row, a bundle, an activity or a recharge
    bool IsGranted(const std::string& purchase) const { return std::ranges::count(granted, purchase) != 0; }
};

struct Product {
    // Runs when the player places the order, and returns its recharge id, which determines the price. Must refuse
    // everything that the player may not buy now.
    uint32_t (*order)(Player& player, Order& order);

    // Runs after the payment, so it must always grant the goods. Adds the data for the client to the notification.
    void (*handOver)(Player& player, const Order& order, protocol::RechargeSuccessNtfMsg& notice);
};

class Products {
public:
    void Sell(protocol::RechargeEntrance entrance, const Product& product) { mProducts[entrance] = product; }
    static const Product& Of(protocol::RechargeEntrance entrance);  // refuses unknown products

private:
    std::map<protocol::RechargeEntrance, Product> mProducts;
};

// Reported (see books/deeds.h) when a player has paid for goods and received them. Amounts are in cents.
struct PaidMoney {
    const protocol::RechargeInfo& purchase;
    uint32_t orderTime;
};

}  // namespace sandbox
