// Challenges: tasks of several types, each in parts that follow one another.
#pragma once

#include "config/task_challenge_columns.h"
#include "config/task_target_raw.h"

struct task_challenge_raw : TaskRecord<task_challenge_raw, task_challenge_columns> {
    static void ForceInit() {
        sTaskChallengeListByType.clear();
        for (task_challenge_raw* task : GetDataList()) sTaskChallengeListByType[task->type].push_back(task);
    }

    static const std::vector<task_challenge_raw*>& GetTaskList(int challengeType) { return sTaskChallengeListByType[challengeType]; }

private:
    static inline std::unordered_map<int, std::vector<task_challenge_raw*>> sTaskChallengeListByType;
};
