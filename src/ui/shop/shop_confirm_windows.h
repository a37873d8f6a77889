// Confirms a purchase in the recharge shop. SetData takes a std::shared_ptr<RechargeShopItemModel>.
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
    bool ShowTips() const;  // returns true, and tells the player why, if the offer cannot be bought now

    std::shared_ptr<RechargeShopItemModel> mRechargeShopItem;
};

// Confirms the purchase of several items.
class UIShopConfirmLPopWindow : public WindowOf<lobby::UI_ShopConfirmL_Main, UIShopConfirmWindow> {
public:
    void SetData(std::any data) override;

private:
    void Init() override;
};

// Confirms the purchase of one item or a bundle.
class UIShopConfirmSPopWindow : public WindowOf<lobby::UI_ShopConfirmS_Main, UIShopConfirmWindow> {
public:
    void SetData(std::any data) override;

private:
    void Init() override;
};
