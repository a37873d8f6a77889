// The player redeems a promo code, or sees how long he has to wait for the next try.
#pragma once

#include "base/task.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_PromoCode_Main_Transition;
}

class UIPromoCodeWindow : public WindowOf<lobby::UI_PromoCode_Main_Transition> {
    void Init() override;
    void OnShow() override;
    void RefreshWindow();
    void OnTick();
    Task<> OnExchangeClick();
};
