// Lets the player rate a ship for one mode with one to five stars.
#pragma once

#include "ui/framework/ui_window.h"

struct RateInfo;

namespace lobby {
class UI_ShipReview_Rate_Main_Transition;
}

class UIShipReviewRateWindow : public WindowOf<lobby::UI_ShipReview_Rate_Main_Transition> {
public:
    UIShipReviewRateWindow();
    void SetRateInfo(const RateInfo& rateInfo, Callback<void(int sysIndex, int rate)> rateRecall);

private:
    void Init() override;
    void SetRate(int rate);
    void Confirm();

    Callback<void(int, int)> OnRateConfirm;
    int mSysIndex = 0, mRate = 0;
};
