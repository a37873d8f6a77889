// The levels of the mini-game's map, in parts. Some are battles of the mini-game, others tasks in the main game.
#pragma once

#include "config/mini_game_info_columns.h"

struct task_target_raw;

struct mini_game_info_raw : Record<mini_game_info_raw, mini_game_info_columns> {
    static void ForceInit();
    static const std::vector<mini_game_info_raw*>& GetMiniGameInfoRawByPart(int part) { return sLevelInfosByPart[part]; }
    static const std::vector<mini_game_info_raw*>& TaskList() { return sTaskList; }
    static inline int MAX_PART = 0;

    bool IsTaskLevel() const { return type == 2; }
    task_target_raw* TaskTarget() const;  // null for all others
    bool IsClientTask() const;

private:
    static inline std::unordered_map<int, std::vector<mini_game_info_raw*>> sLevelInfosByPart;
    static inline std::vector<mini_game_info_raw*> sTaskList;
};
