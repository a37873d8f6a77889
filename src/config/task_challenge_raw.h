// Challenges: tasks of several types, each with consecutive parts.
#pragma once

#include "config/row_index.h"
#include "config/task_challenge_columns.h"
#include "config/task_target_raw.h"

struct task_challenge_raw : TaskRecord<task_challenge_raw, task_challenge_columns> {
    static const std::vector<task_challenge_raw*>& GetTaskList(int challengeType) {
        static RowIndex<task_challenge_raw> tasks(&task_challenge_raw::type);
        return tasks[challengeType];
    }
};
