// Targets of tasks: what is counted, and the required number.
#pragma once

#include "base/names.h"
#include "config/task_target_columns.h"

// Counted and reported by the client. The server counts everything else.
ENUM(ClientTaskTypes, ClientTaskTypeNone, ClientTaskBindAccount = 27, ClientTaskShipEquipCrewCount = 51,
     ClientTaskShipEquipShipCount, ClientTaskShipEquipSetCount, ClientTaskShipAttr, ClientTaskEquipSetShipCount,
     ClientTaskClearLevelPlaceBuff = 58, ClientTaskClearLevelRemoveBuff = 60, ClientTaskClearLevelPlaceBuffUseSkill,
     ClientTaskEquipCrewCount = 81, ClientTaskRaidKillEnemyFirstRound, ClientTaskShipEquipAllAccessoriesShipCount = 93,
     ClientTaskShipUnlockMasteryShipCount = 95, ClientTaskBindEmail = 106)

struct task_target_raw : Record<task_target_raw, task_target_columns> {
    bool IsClientTask() const {
        for (const auto& [name, value] : NamesOf(ClientTaskTypes()))
            if (value == type) return true;
        return false;
    }
};

// Base of the rows of all task tables.
template <class Row, class Columns>
struct TaskRecord : Record<Row, Columns> {
    task_target_raw* TaskTarget() const { return task_target_raw::GetData(this->target); }
    bool IsClientTask() const {
        const task_target_raw* target = TaskTarget();
        return target && target->IsClientTask();
    }
};
