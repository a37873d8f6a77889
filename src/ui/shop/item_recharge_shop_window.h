// An item, and all offers for it in the recharge shop. Not used yet.
#pragma once

#include "ui/framework/ui_window.h"

class UIRechargeShopView;

namespace lobby {
class UI_ItemRechargeShop_Main;
}

struct UIItemRechargeShopWindowModel {
    int itemCid = 0;
    int rechargeShopType = 0;
};

class UIItemRechargeShopWindow : public WindowOf<lobby::UI_ItemRechargeShop_Main> {
public:
    UIItemRechargeShopWindow();
    void SetData(std::any data) override;

private:
    void Init() override;

    UIRechargeShopView* mOffers = nullptr;
};
