// Uniform access to the player's task lists of all kinds.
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

    // Points to the record's own list, so changes affect the record. Null if there is none.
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

    task_target_raw* GetTaskTargetRaw(int taskId) const;
};

// Returns the current task of the progress line, or null between two tasks.
protocol::CommonTaskDetail* CurrentTask(protocol::ProgressTaskInfo& tasks);
