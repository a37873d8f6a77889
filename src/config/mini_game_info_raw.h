// The levels of the mini-game's map: battles of the mini-game, or tasks in the main game.
#pragma once

#include "config/mini_game_info_columns.h"

struct task_target_raw;

struct mini_game_info_raw : Record<mini_game_info_raw, mini_game_info_columns> {
    static const std::vector<mini_game_info_raw*>& GetMiniGameInfoRawByPart(int part);
    static const std::vector<mini_game_info_raw*>& TaskList();

    bool IsTaskLevel() const { return type == 2; }
    task_target_raw* TaskTarget() const;  // null if the level is a battle
    bool IsClientTask() const;
};
