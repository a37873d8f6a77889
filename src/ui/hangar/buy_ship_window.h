// Sells berths for ships, at prices that rise with every purchase.
#pragma once

#include "base/task.h"
#include "ui/framework/ui_window.h"

namespace common {
class UI_Button_CommonWithValue;
}

namespace lobby {
class UI_BuyShipSlot_Main_Transition;
}

class UIBuyShipWindow : public WindowOf<lobby::UI_BuyShipSlot_Main_Transition> {
private:
    void Init() override;
    void OnShow() override;
    void SetBuyTimes();
    void OnSliverBuyButtOnClick();
    void OnGoldBuyButtOnClick();
    Task<> Buy(common::UI_Button_CommonWithValue& button);
};
