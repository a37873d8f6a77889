/*
 * A popup for one achievement, which SetAchievement fills completely, so the class needs no fields
 * of its own.
 */
#pragma once

#include "protocol/fleet/fleet.pb.h"
#include "ui/framework/ui_window.h"

struct fleet_achievement_raw;

namespace lobby {
class UI_FleetAchievement_Main_Transition;
}

class UIFleetAchievementWindow : public WindowOf<lobby::UI_FleetAchievement_Main_Transition> {
public:
    void SetAchievement(const protocol::FleetInfo& fleet, const fleet_achievement_raw& row);

private:
    void Init() override;
};
