// The lobby's buttons for events, and for rewards for spending money. Each hides if it has nothing to show.
#pragma once

#include "services/activities/activity_service.h"
#include "ui/framework/ui_view.h"

namespace lobby {
class UI_Button_Events;
class UI_Button_RechargeEvent;
}  // namespace lobby

class UIActivityEventsButtonView : public ViewOf<lobby::UI_Button_Events> {
public:
    UIActivityEventsButtonView();

private:
    void Init() override;
    void OnShow() override;
    void Refresh();
    void OnTimerUpdate();

    Ref<ActivityInfo> mWillEndActivityInfo;  // the activity that ends next; null without one
};

class UIAccumulatedRechargeEventButtonView : public ViewOf<lobby::UI_Button_RechargeEvent> {
public:
    UIAccumulatedRechargeEventButtonView();

private:
    void Init() override;
    void OnShow() override;
    void Refresh();
    void OnTimerUpdate();

    Ref<ActivityInfo> mActivityInfo;
    ActivityService::Config<protocol::AccumulatedRechargeActivityInfoConfig> mAccumulatedRechargeActivityInfoConfig;
};
