// A member's tasks for today, in three groups. Finishing all tasks of a group earns a star for the fleet.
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
