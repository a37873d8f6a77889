// What the members of a fleet get for the tasks of a siege. The operators publish such rows, too.
#pragma once

#include "config/fleet_pvp_task_reward_columns.h"
#include "config/fleet_pvp_task_target_raw.h"

struct fleet_pvp_task_reward_raw : Record<fleet_pvp_task_reward_raw, fleet_pvp_task_reward_columns> {
    fleet_pvp_task_target_raw* TaskTarget() const { return fleet_pvp_task_target_raw::GetData(fleet_task_target); }
};
