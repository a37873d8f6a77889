// The shopping centre's page for raid cards.
#pragma once

#include <optional>

#include "protocol/operator_data/recharge_shop_config.pb.h"
#include "ui/shop/shopping_center_view_base.h"

namespace lobby {
class UI_RaidCard_Main;
}
namespace protocol {
class RechargeSuccessNtfMsg;
}

class UIRaidCardView : public ViewOf<lobby::UI_RaidCard_Main, UIShoppingCenterViewBase> {
public:
    void UpdateMonthCardItem();
    // Runs when the page is shown and then every second, so it should stay cheap.
    void UpdateTimer();

private:
    void Init() override;
    void OnShow() override;
    void OnRechargeSuccess(const protocol::RechargeSuccessNtfMsg& notice);

    // Looked up again by each OnShow. An empty one has no price to show, and its buy button sends
    // no order.
    std::optional<protocol::RechargeInfoRaw> mMonthCardRechargeShop, mHalfYearRechargeShop;
};
