/*
 * Declares a popup that applies to one fleet, whose id must be set before the player presses Send.
 */
#pragma once

#include "base/task.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_JoinApply_Panel_Transition;
}

class UIFleetJoinApplyWindow : public WindowOf<lobby::UI_JoinApply_Panel_Transition> {
public:
    void SetFleet(int fleetId) { mFleetId = fleetId; }

private:
    void Init() override;
    void OnShow() override;
    Task<> OnSendButtonClick();

    int mFleetId = 0;
};
