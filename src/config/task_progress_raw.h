// The main sequence of tasks through the game, divided into parts.
#pragma once

#include "config/row_index.h"
#include "config/task_progress_columns.h"
#include "config/task_target_raw.h"

struct task_progress_raw : TaskRecord<task_progress_raw, task_progress_columns> {
    static const std::vector<task_progress_raw*>& GetTaskList(int part) {
        static RowIndex<task_progress_raw> tasks(&task_progress_raw::part);
        return tasks[part];
    }
};
