// Common access to the player's tasks: daily, weekly, achievements and others.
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

    // The list in the protocol message itself, so changes affect the message. Null if there is none.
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

    task_target_raw* GetTaskTargetRaw(int taskId) const;  // null if the task is unknown
};

// Returns null if the player has no current task.
protocol::CommonTaskDetail* CurrentTask(protocol::ProgressTaskInfo& tasks);
