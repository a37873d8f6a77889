// Lets the leader dismiss the fleet, or cancel the dismissal.
#pragma once

#include "base/task.h"
#include "protocol/fleet/fleet.pb.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_CloseFleet_Panel_Transition;
}

class UIFleetCloseWindow : public WindowOf<lobby::UI_CloseFleet_Panel_Transition> {
public:
    void SetFleetInfo(const protocol::FleetInfo& fleet, bool isClose);

private:
    void Init() override;
    void UpdateCountDown();
    Task<> OnConfirmButtonClick();

    int mFleetId = 0;
    bool mIsClose = true;
};
