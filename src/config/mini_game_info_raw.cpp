#include "config/mini_game_info_raw.h"

#include "config/row_index.h"
#include "config/task_target_raw.h"

const std::vector<mini_game_info_raw*>& mini_game_info_raw::GetMiniGameInfoRawByPart(int part) {
    static RowIndex<mini_game_info_raw> levelsByPart(&mini_game_info_raw::part);
    return levelsByPart[part];
}

const std::vector<mini_game_info_raw*>& mini_game_info_raw::TaskList() {
    static RowIndex<mini_game_info_raw> levelsByType(&mini_game_info_raw::type);
    return levelsByType[2];
}

task_target_raw* mini_game_info_raw::TaskTarget() const {
    return IsTaskLevel() ? task_target_raw::GetData(relate_id) : nullptr;
}

bool mini_game_info_raw::IsClientTask() const {
    const task_target_raw* target = TaskTarget();
    return target && target->IsClientTask();
}
