// Rewards for spending money, either in total during an event or on each of its days.
#pragma once

#include "services/activities/activity_service.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_RechargeEvent_Item;
class UI_RechargeEvent_Main;
}  // namespace lobby

namespace protocol {
class AccumulatedRechargeActivityInfoGrade;
}

class UIAccumulatedRechargeEventWindow : public WindowOf<lobby::UI_RechargeEvent_Main> {
private:
    using Grade = protocol::AccumulatedRechargeActivityInfoGrade;

    void Init() override;
    void OnShow() override;
    void Refresh();
    void ShowGrades();
    void ShowPoints();
    void FillGrade(lobby::UI_RechargeEvent_Item& row, int index, int current);
    void OnTimerUpdate();
    void GoToShop();
    Task<> Claim(int index);
    Task<bool> AskForGrade(int index);

    // Null while no recharge event is current. Refresh sets it together with the type, so both
    // describe the same event.
    Ref<ActivityInfo> mActivityInfo;
    protocol::ActivityType mActivityType = protocol::AtNone;
    // Belongs to mActivityInfo and is null if that event has no config. Code that runs later, such
    // as a tap or the timer, must check both for null.
    ActivityService::Config<protocol::AccumulatedRechargeActivityInfoConfig> mAccumulatedRechargeActivityInfoConfig;
};
