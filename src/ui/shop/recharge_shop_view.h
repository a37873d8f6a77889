// A page of the shopping centre that sells supplies, gold, boosts or shells.
#pragma once

#include "base/task.h"
#include "ui/shop/recharge_shop_model.h"
#include "ui/shop/shopping_center_view_base.h"

namespace lobby {
class UI_RechargeItem;
class UI_RechargeShop_Main;
}  // namespace lobby
class RechargeShopViewProxy;

class UIRechargeShopView : public ViewOf<lobby::UI_RechargeShop_Main, UIShoppingCenterViewBase> {
public:
    void SetRechargeShopType(int rechargeShopType, int activityId) override;

private:
    void Init() override;
    void OnShow() override;
    // Refills the whole list; needed whenever the proxy's models are rebuilt or re-sorted.
    void RefreshList();
    void SetRechargeShopItem(lobby::UI_RechargeItem& item, const RechargeShopItemModel& model);
    void SetBundle(lobby::UI_RechargeItem& item, const RechargeShopItemModel& model);
    void SetRow(lobby::UI_RechargeItem& item, const RechargeShopItemModel& model);
    void SetPrice(lobby::UI_RechargeItem& item, const RechargeShopItemModel& model);
    // Updates only counts, countdowns and card pages, without filling the list again.
    void OnTimerUpdate();
    Task<> OnShopItemClick(std::shared_ptr<RechargeShopItemModel> model);
    // Receives the model after the proxy has run Init on it again, not as it was when bought.
    void OnRechargeSuccess(const RechargeShopItemModel& model);

    // Set in Init, so SetRechargeShopType and OnShow must not run before it.
    RechargeShopViewProxy* mProxy = nullptr;
};
