#include "config/mini_game_info_raw.h"

#include <algorithm>

#include "config/task_target_raw.h"

void mini_game_info_raw::ForceInit() {
    MAX_PART = 0;
    sLevelInfosByPart.clear();
    for (mini_game_info_raw* level : GetDataList()) {
        MAX_PART = std::max(MAX_PART, level->part);
        sLevelInfosByPart[level->part].push_back(level);
    }
    sTaskList = GetDataListIf([](const auto& level) { return level.IsTaskLevel(); });
}

task_target_raw* mini_game_info_raw::TaskTarget() const {
    return IsTaskLevel() ? task_target_raw::GetData(relate_id) : nullptr;
}

bool mini_game_info_raw::IsClientTask() const {
    const task_target_raw* target = TaskTarget();
    return target && target->IsClientTask();
}
