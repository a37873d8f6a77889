// Tests which goods of the shop can be bought again.
#include "framework/time_manager.h"
#include "game_fixture.h"
#include "ui/shop/recharge_shop_model.h"

using ShopTest = GameTest;

TEST_F(ShopTest, OnlyPermanentPurchaseLimitsMarkGoodsAsSoldOut) {
    EnterGame("admiral");
    struct {
        protocol::RechargeShopLimitType limit;
        int daysSince, bought;
        bool isSoldOut;
    } const cases[] = {{protocol::RsltNone, 40, 1, true},
                       {protocol::RsltActivity, 40, 1, true},
                       {protocol::RsltDaily, 0, 1, false},
                       {protocol::RsltDaily, 2, 0, false}};
    for (const auto& [limit, daysSince, bought, isSoldOut] : cases) {
        RechargeShopItemModel model;
        model.RechargeShopRaw.set_limit_type(limit);
        model.RechargeShopRaw.set_limit_times(1);
        model.RechargeShopItemInfo.emplace().set_bought_times(1);
        model.RechargeShopItemInfo->set_last_bought_time(
            static_cast<uint32_t>(ServerNow() - daysSince * kSecondsOfDay));
        model.Init();
        EXPECT_EQ(model.BoughtTimes, bought) << limit << " " << daysSince;
        EXPECT_EQ(model.IsSoldOut(), isSoldOut) << limit << " " << daysSince;
    }
}
