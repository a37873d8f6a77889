// Redeems a promo code, or shows how long to wait for the next attempt.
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
