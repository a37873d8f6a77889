// The lobby's buttons for special offers.
#pragma once

#include "services/activities/activity_service.h"
#include "ui/framework/ui_view.h"

namespace protocol {
class RechargeSuccessNtfMsg;
}

namespace lobby {
class UI_SpecialBundleButtonList;
}

class UISpecialBundleButtonListView : public ViewOf<lobby::UI_SpecialBundleButtonList> {
public:
    UISpecialBundleButtonListView();

    void OnParentShow();
    void OnParentHide();

private:
    struct Offer {
        Ref<ActivityInfo> activity;
        ActivityService::BundleConfig config;
        // The sort key. Together with activity it also tells OnTimerUpdate whether an offer is
        // still the same.
        uint32_t start;
    };

    static std::vector<Offer> FindOffers();  // the newest first
    void BuildButtons();
    void OnTimerUpdate();
    void OnRechargeSuccess(const protocol::RechargeSuccessNtfMsg& notice);

    // In the order of the buttons: entry i belongs to child i of the list, and OnTimerUpdate
    // relies on this.
    std::vector<Offer> mOffers;
    int mTimerId = 0;
};
