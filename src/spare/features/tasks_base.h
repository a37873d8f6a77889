// The player's lists of tasks, whatever their kind.
#pragma once

#include <google/protobuf/repeated_field.h>

#include "protocol/task/task.pb.h"

struct task_target_raw;

namespace protocol {
class AchievementTaskInfo;
class AdvancedTaskInfo;
class ChallengeTaskInfo;
class CommonTaskDetail;
class DailyTasks;
class MiniGameInfo;
class MonthTasks;
class ProgressTaskInfo;
class WeekTasks;
}  // namespace protocol

struct TasksBase {
    protocol::TaskDailyOwWeekType TaskType = protocol::TaskDwtNone;

    // The record's own list: what changes in it changes the record. Null when there is none.
    google::protobuf::RepeatedPtrField<protocol::CommonTaskDetail>* TaskDetailList = nullptr;

    TasksBase() = default;
    TasksBase(protocol::DailyTasks& tasks);
    TasksBase(protocol::WeekTasks& tasks);
    TasksBase(protocol::MonthTasks& tasks);
    TasksBase(protocol::ProgressTaskInfo& tasks);
    TasksBase(protocol::ChallengeTaskInfo& tasks);
    TasksBase(protocol::AdvancedTaskInfo& tasks);
    TasksBase(protocol::AchievementTaskInfo& tasks);
    TasksBase(protocol::MiniGameInfo& tasks);

    // What a task of this kind asks for; null when its table does not know it.
    task_target_raw* GetTaskTargetRaw(int taskId) const;
};

// The task of the progress line that the player works on; null between two of them.
protocol::CommonTaskDetail* CurrentTask(protocol::ProgressTaskInfo& tasks);
