// What is sold for money. Each feature enters what it sells:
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

// What he has ordered, as it was then: when he pays, he may have chosen anew, and its event be over.
struct Order {
    protocol::RechargeInfo info;
    uint32_t time = 0;
    protocol::RechargeBundleItemPersonalDetailInfo chosen;  // of a bundle that he puts together himself
    std::vector<std::string> granted;                       // the purchases for which he has got the goods
    FIELDS(info, time, chosen, granted)

    uint32_t Id() const { return info.entrance_cfg_id(); }  // of a shop row, a bundle, an activity, or what is paid
    bool IsGranted(const std::string& purchase) const { return std::ranges::count(granted, purchase) != 0; }
};

struct Product {
    // Gives the recharge id that has to be paid. It refuses whatever he may not buy now: later it is too late.
    uint32_t (*order)(Player& player, Order& order);

    // It has been paid, so he gets it in any case. The notice takes what the client has to know.
    void (*handOver)(Player& player, const Order& order, protocol::RechargeSuccessNtfMsg& notice);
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
    uint32_t orderTime;
};

}  // namespace sandbox
