// The tasks of a siege. Some form chains, in which each task unlocks the next.
#pragma once

#include "config/fleet_pvp_task_target_columns.h"
#include "config/row_index.h"

struct fleet_pvp_task_target_raw : Record<fleet_pvp_task_target_raw, fleet_pvp_task_target_columns> {
    fleet_pvp_task_target_raw* PreTask() const { return pre_task ? GetData(pre_task) : nullptr; }
    const std::vector<fleet_pvp_task_target_raw*>& BehindTaskList() const {
        static RowIndex<fleet_pvp_task_target_raw> byPreTask(&fleet_pvp_task_target_raw::pre_task);
        return byPreTask[id];
    }
};
