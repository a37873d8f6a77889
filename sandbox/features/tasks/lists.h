// The player's lists of tasks: one for each kind of task, such as daily tasks.
#pragma once

#include "config/mini_game_info_raw.h"
#include "config/task_achievement_raw.h"
#include "config/task_advanced_raw.h"
#include "config/task_challenge_raw.h"
#include "config/task_daily_raw.h"
#include "config/task_monthly_raw.h"
#include "config/task_progress_raw.h"
#include "config/task_weekly_raw.h"
#include "protocol/mini_game/mini_game.pb.h"
#include "protocol/task/task.pb.h"
#include "sandbox/handlers.h"

namespace sandbox {

using TaskRecords = google::protobuf::RepeatedPtrField<protocol::CommonTaskDetail>;

inline uint32_t IdOfTask(const protocol::CommonTaskDetail& task) { return task.task_base().task_id(); }

template <class Row>
TaskRecords& TasksOf(Player& player) {
    protocol::PlayerAssets& assets = player.Assets();
    if constexpr (std::is_same_v<Row, task_daily_raw>) return *assets.mutable_daily_tasks()->mutable_tasks();
    else if constexpr (std::is_same_v<Row, task_weekly_raw>) return *assets.mutable_week_tasks()->mutable_tasks();
    else if constexpr (std::is_same_v<Row, task_monthly_raw>) return *assets.mutable_month_tasks()->mutable_tasks();
    else if constexpr (std::is_same_v<Row, task_challenge_raw>)
        return *assets.mutable_challenge_task_info()->mutable_tasks();
    else if constexpr (std::is_same_v<Row, task_advanced_raw>)
        return *assets.mutable_advanced_task_info()->mutable_tasks();
    else if constexpr (std::is_same_v<Row, task_achievement_raw>)
        return *assets.mutable_achievement_task_info()->mutable_tasks();
    else if constexpr (std::is_same_v<Row, mini_game_info_raw>)
        return *assets.mutable_mini_game_info()->mutable_client_tasks();
    else return *assets.mutable_progress_task_info()->mutable_part_info()->mutable_tasks();
}

template <class Row>
protocol::CommonTaskDetail& TaskOrRefuse(Player& player, uint32_t id) {
    TaskRecords& tasks = TasksOf<Row>(player);
    const auto found = std::ranges::find(tasks, id, IdOfTask);
    if (found == tasks.end()) Refuse(protocol::RcTaskId, "the player has no task {} of {}", id, Row::kTable.name);
    return *found;
}

// --- Assigning tasks. Existing progress towards a target is counted at once. Previous tasks are kept.
void HandOutWeeklyTasks(Player& player);
void HandOutMonthlyTasks(Player& player);
void HandOutChallenges(Player& player);
void BeginProgressTask(Player& player, const task_progress_raw& task);
protocol::ChallengeTaskTypePartInfo* FindChallengePart(Player& player, int type);

// --- Counting

// Returns whether the task can make progress now. Some only do while they are the player's current task.
template <class Row>
bool IsItsTurn(Player& player, const Row& row) {
    if constexpr (std::is_same_v<Row, task_progress_raw>)
        return row.locked_has_progress ||
               static_cast<int>(player.Assets().progress_task_info().part_info().cur_doing_task_id()) == row.id;
    else return true;
}

// Sets the progress of a task, which never decreases. The task is finished when it reaches its target. Returns whether
// the progress has changed.
bool SetCount(protocol::CommonTaskDetail& task, const task_target_raw& target, int64_t count);

}  // namespace sandbox
