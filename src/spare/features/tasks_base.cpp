/*
 * Gives one view of the task lists in eight different protocol messages. The message passed to the
 * constructor fixes TaskType and lends its list, so it must outlive the view. GetTaskTargetRaw
 * then uses TaskType to choose the configuration table in which a task id is looked up.
 * CurrentTask stands apart and works directly on the progress tasks.
 */
#include "spare/features/tasks_base.h"

#include "config/mini_game_info_raw.h"
#include "config/task_achievement_raw.h"
#include "config/task_advanced_raw.h"
#include "config/task_challenge_raw.h"
#include "config/task_daily_raw.h"
#include "config/task_monthly_raw.h"
#include "config/task_progress_raw.h"
#include "config/task_weekly_raw.h"
#include "protocol/mini_game/mini_game_progress.pb.h"
#include "protocol/task/task.pb.h"

namespace {

// Works with a row type that has a static GetData and a TaskTarget. An id without a row gives
// null.
template <class Row>
task_target_raw* TargetOf(int taskId) {
    const Row* row = Row::GetData(taskId);
    return row ? row->TaskTarget() : nullptr;
}

}  // namespace

TasksBase::TasksBase(protocol::DailyTasks& tasks)
    : TaskType(protocol::TaskDwtDaily), TaskDetailList(tasks.mutable_tasks()) {}
TasksBase::TasksBase(protocol::WeekTasks& tasks)
    : TaskType(protocol::TaskDwtWeek), TaskDetailList(tasks.mutable_tasks()) {}
TasksBase::TasksBase(protocol::MonthTasks& tasks)
    : TaskType(protocol::TaskDwtMonth), TaskDetailList(tasks.mutable_tasks()) {}
// Tests has_part_info first, because mutable_part_info would add an empty part to the message. The
// list stays null instead.
TasksBase::TasksBase(protocol::ProgressTaskInfo& tasks)
    : TaskType(protocol::TaskDwtProgress),
      TaskDetailList(tasks.has_part_info() ? tasks.mutable_part_info()->mutable_tasks() : nullptr) {}
TasksBase::TasksBase(protocol::ChallengeTaskInfo& tasks)
    : TaskType(protocol::TaskDwtChallenge), TaskDetailList(tasks.mutable_tasks()) {}
TasksBase::TasksBase(protocol::AdvancedTaskInfo& tasks)
    : TaskType(protocol::TaskDwtAdvanced), TaskDetailList(tasks.mutable_tasks()) {}
TasksBase::TasksBase(protocol::AchievementTaskInfo& tasks)
    : TaskType(protocol::TaskDwtAchievement), TaskDetailList(tasks.mutable_tasks()) {}
TasksBase::TasksBase(protocol::MiniGameInfo& tasks)
    : TaskType(protocol::TaskDwtMiniGame), TaskDetailList(tasks.mutable_client_tasks()) {}

task_target_raw* TasksBase::GetTaskTargetRaw(int taskId) const {
    switch (TaskType) {
        case protocol::TaskDwtDaily: return TargetOf<task_daily_raw>(taskId);
        case protocol::TaskDwtWeek: return TargetOf<task_weekly_raw>(taskId);
        case protocol::TaskDwtMonth: return TargetOf<task_monthly_raw>(taskId);
        case protocol::TaskDwtProgress: return TargetOf<task_progress_raw>(taskId);
        case protocol::TaskDwtChallenge: return TargetOf<task_challenge_raw>(taskId);
        case protocol::TaskDwtAdvanced: return TargetOf<task_advanced_raw>(taskId);
        case protocol::TaskDwtAchievement: return TargetOf<task_achievement_raw>(taskId);
        case protocol::TaskDwtMiniGame: return TargetOf<mini_game_info_raw>(taskId);
        // Reached by a default-constructed TasksBase, whose type is TaskDwtNone.
        default: return nullptr;
    }
}

protocol::CommonTaskDetail* CurrentTask(protocol::ProgressTaskInfo& tasks) {
    // If the part is absent, this reads the default message and gives 0, so the mutable access
    // below is not reached and creates nothing.
    const uint32_t id = tasks.part_info().cur_doing_task_id();
    protocol::CommonTaskDetail* current = nullptr;
    if (id != 0)
        for (auto& task : *tasks.mutable_part_info()->mutable_tasks())
            if (task.task_base().task_id() == id) current = &task;
    // Null if the id is 0 or not in the list. If several tasks had the id, the last one would be
    // returned.
    return current;
}
