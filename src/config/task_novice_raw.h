// Tasks for new players, in chains: completing a task unlocks the next ones.
#pragma once

#include "config/task_novice_columns.h"
#include "config/task_target_raw.h"

struct item_package_raw;

struct task_novice_raw : TaskRecord<task_novice_raw, task_novice_columns> {
    std::vector<task_novice_raw*> PreTasks_Ref() const;
    item_package_raw* RewardPackage_Ref() const;
    bool IsLastTask() const;  // last one of its chain
};
