// Rewards of the fleet members for siege tasks.
#pragma once

#include "config/fleet_pvp_task_reward_columns.h"
#include "config/fleet_pvp_task_target_raw.h"

struct fleet_pvp_task_reward_raw : Record<fleet_pvp_task_reward_raw, fleet_pvp_task_reward_columns> {
    fleet_pvp_task_target_raw* TaskTarget() const { return fleet_pvp_task_target_raw::GetData(fleet_task_target); }
};
