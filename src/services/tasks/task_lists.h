// The player's eight lists of tasks. The daily and the advanced one contain the tasks that the server has sent, the
// others all rows of their tables.
#pragma once

#include "protocol/mini_game/mini_game_progress.pb.h"
#include "services/tasks/task_list_base.h"

// Binds each kind of task to its server message and adds what that kind needs beyond the common
// list. The getters named after a message give direct, writable access to it; task records can
// live inside that message, so a change made there can also change a task. TaskServiceData gathers
// the lists together with the times of the next renewals.
class DailyTaskList : public TaskListBase<DailyTaskData, protocol::DailyTasks> {
public:
    DailyTaskList() : TaskListBase(protocol::TaskDwtDaily) {}
    protocol::DailyTasks& DailyTasks() const { return *mMessage; }
    void InitTaskList(Message message) override;
};

class WeeklyTaskList : public TaskListBase<WeeklyTaskData, protocol::WeekTasks> {
public:
    WeeklyTaskList() : TaskListBase(protocol::TaskDwtWeek) {}
    protocol::WeekTasks& WeekTasks() const { return *mMessage; }
    void InitTaskList(Message message) override;
    void OnUpdatePrecondition() override;
    void ResetAllTasks();
};

class MonthlyTaskList : public TaskListBase<MonthlyTaskData, protocol::MonthTasks> {
public:
    MonthlyTaskList() : TaskListBase(protocol::TaskDwtMonth) {}
    protocol::MonthTasks& MonthTasks() const { return *mMessage; }
    void InitTaskList(Message message) override;
    void OnUpdatePrecondition() override;
    void ResetAllTasks();
};

// Tasks are worked through part by part. The message names the current part and task, and a new
// message takes over once the part's last task is awarded.
class ProgressTaskList : public TaskListBase<ProgressTaskData, protocol::ProgressTaskInfo> {
public:
    ProgressTaskList() : TaskListBase(protocol::TaskDwtProgress) {}
    protocol::ProgressTaskInfo& ProgressTaskInfo() const { return *mMessage; }
    void InitTaskList(Message message) override;
    // `after` is taken by value because the method completes it before keeping it.
    void OnTakeTaskAward(uint32_t taskId, protocol::ProgressTaskInfo after);

    // Null if the id is 0, which OnTakeTaskAward sets after the very last award, since no task is
    // stored under 0.
    ProgressTaskData* CurrentTask() const { return TryGetTaskData(mMessage->part_info().cur_doing_task_id()); }
    uint32_t CurrentPartId() const { return mMessage->part_info().part(); }
    static bool IsLastTaskOfPart(uint32_t taskId, uint32_t partId);
    bool IsLastTaskOfCurrentPart(uint32_t taskId) const;
    // Call it after the task has taken its record, as it reads IsFinished.
    void TryUpdateFinishedTask(const ProgressTaskData& task);
};

class ChallengeTaskList : public TaskListBase<ChallengeTaskData, protocol::ChallengeTaskInfo> {
public:
    ChallengeTaskList() : TaskListBase(protocol::TaskDwtChallenge) {}
    protocol::ChallengeTaskInfo& ChallengeTaskInfo() const { return *mMessage; }
    void InitTaskList(Message message) override;
};

class AdvancedTaskList : public TaskListBase<AdvancedTaskData, protocol::AdvancedTaskInfo> {
public:
    AdvancedTaskList() : TaskListBase(protocol::TaskDwtAdvanced) {}
    protocol::AdvancedTaskInfo& AdvancedTaskInfo() const { return *mMessage; }
    void InitTaskList(Message message) override;

    // A stage is remembered by the number of finished tasks it needs, the same number that
    // IsAdvanceTaskStageAwarded looks for.
    void OnTakeStageReward(uint32_t finishedNum) { mMessage->add_awarded_finished_task_num_stage(finishedNum); }
    // Replaces the total rather than adding to it.
    void OnUpdateFinishedNum(uint32_t taskNum) { mMessage->set_total_finished_task_num(taskNum); }
    void OnResetFinishedStage();
};

class AchievementTaskList : public TaskListBase<AchievementTaskData, protocol::AchievementTaskInfo> {
public:
    AchievementTaskList() : TaskListBase(protocol::TaskDwtAchievement) {}
    protocol::AchievementTaskInfo& AchievementTaskInfo() const { return *mMessage; }
    void InitTaskList(Message message) override;
};

class MiniGameTaskList : public TaskListBase<MiniGameTaskData, protocol::MiniGameInfo> {
public:
    MiniGameTaskList() : TaskListBase(protocol::TaskDwtMiniGame) {}
    protocol::MiniGameInfo& MiniGameTaskInfo() const { return *mMessage; }
    void InitTaskList(Message message) override;

    MiniGameTaskData* CurrentTask() const { return TryGetTaskData(mMessage->campaign().task_base().task_id()); }
    // Found through the table row of the campaign id, not of the task id; 0 if there is no such
    // row.
    int CurrentPartId() const;
};

// The leading :: is needed because each member has the name of its own type.
struct TaskServiceData {
    ::DailyTaskList DailyTaskList;
    ::WeeklyTaskList WeeklyTaskList;
    ::MonthlyTaskList MonthlyTaskList;
    ::ChallengeTaskList ChallengeTaskList;
    ::ProgressTaskList ProgressTaskList;
    ::AdvancedTaskList AdvancedTaskList;
    ::AchievementTaskList AchievementTaskList;
    ::MiniGameTaskList MiniGameTaskList;
    int64_t DailyNextRefreshTime = 0, AdvanceTaskNextRefreshTime = 0;  // UTC seconds

    void Clear();
};
