// Lets the leader change the fleet's name or tag for a price.
#pragma once

#include "base/task.h"
#include "protocol/fleet/fleet.pb.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_Change_FleetName_Transition;
}

class UIChangeFleetNameAndTagWindow : public WindowOf<lobby::UI_Change_FleetName_Transition> {
public:
    void SetFleetInfo(const protocol::FleetInfo& fleet, bool changeName);  // if changeName is false, edits the tag
    Callback<void(const std::string&)> OnConfirm;

private:
    void Init() override;
    Task<> OnConfirmButtonClick();
    Task<bool> Change(std::string text);

    std::string mCurrent;
    bool mIsChangeName = true;
};
