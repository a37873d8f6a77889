#include "config/task_novice_raw.h"

#include <algorithm>

#include "config/item_package_raw.h"

std::vector<task_novice_raw*> task_novice_raw::PreTasks_Ref() const {
    std::vector<task_novice_raw*> tasks;
    for (const int id : pre_task)
        if (task_novice_raw* task = GetData(id)) tasks.push_back(task);
    return tasks;
}

item_package_raw* task_novice_raw::RewardPackage_Ref() const { return item_package_raw::GetData(reward); }

bool task_novice_raw::IsLastTask() const {
    return !GetFirstDataIf(
        [&](const auto& task) { return std::ranges::find(task.pre_task, id) != task.pre_task.end(); });
}
