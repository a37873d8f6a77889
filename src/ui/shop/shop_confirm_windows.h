// What the player is about to buy in the recharge shop, and the one way to pay for it. The data is a
// std::shared_ptr<RechargeShopItemModel>. The purchase goes on by itself; the page behind it shows what came of it.
#pragma once

#include "ui/framework/ui_window.h"
#include "ui/shop/recharge_shop_model.h"

namespace common {
class UI_Button_ValueAndIcon;
}
namespace lobby {
class UI_ShopConfirmL_Main;
class UI_ShopConfirmS_Main;
}  // namespace lobby
namespace ui {
class Button;
}

class UIShopConfirmWindow : public UIWindow {
public:
    using UIWindow::UIWindow;

    void OnItemBuyClick();
    void OnMoneyButtonClick();
    void OnFreeButtonClick();

protected:
    struct PayButtons {
        common::UI_Button_ValueAndIcon& item;
        ui::Button &money, &free;
    };
    void Bind(const PayButtons& buttons);
    void SetButtons(const PayButtons& buttons) const;
    bool ShowTips() const;  // whether it cannot be bought now; the player reads why

    std::shared_ptr<RechargeShopItemModel> mRechargeShopItem;
};

// For several things at once.
class UIShopConfirmLPopWindow : public WindowOf<lobby::UI_ShopConfirmL_Main, UIShopConfirmWindow> {
public:
    void SetData(std::any data) override;

private:
    void Init() override;
};

// For one thing, or a bundle.
class UIShopConfirmSPopWindow : public WindowOf<lobby::UI_ShopConfirmS_Main, UIShopConfirmWindow> {
public:
    void SetData(std::any data) override;

private:
    void Init() override;
};
