// Today's tasks for the fleet, with their stars and the player's progress.
#pragma once

#include "protocol/fleet/fleet_activity_data.pb.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_ActivityPanel_Main_Transition;
}

class UIFleetActivityQuestWindow : public WindowOf<lobby::UI_ActivityPanel_Main_Transition> {
public:
    void SetMember(const protocol::FleetMemberActivity& activity);

private:
    void Init() override;
};
