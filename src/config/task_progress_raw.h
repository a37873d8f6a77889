// The long line of tasks that leads through the game, one after the other and in parts.
#pragma once

#include "config/task_progress_columns.h"
#include "config/task_target_raw.h"

struct task_progress_raw : TaskRecord<task_progress_raw, task_progress_columns> {
    static void ForceInit() {
        sTaskProgressList.clear();
        for (task_progress_raw* task : GetDataList()) sTaskProgressList[task->part].push_back(task);
    }

    static const std::vector<task_progress_raw*>& GetTaskList(int part) { return sTaskProgressList[part]; }

private:
    static inline std::unordered_map<int, std::vector<task_progress_raw*>> sTaskProgressList;
};
