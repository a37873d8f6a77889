/*
 * Decides when the dots on the task tabs and lobby buttons are shown, and when that decision is
 * made again. Each tab controller answers GetVisible from the current state of a service and keeps
 * no result of its own. OnRegister subscribes to the service events that can change the answer,
 * and their handlers call Refresh. The subscriptions are made under mListener, which OnRemove
 * replaces. The two lobby controllers subscribe to nothing here and only create tab controllers as
 * children.
 */
#include "ui/tasks/task_red_points.h"

#include <set>

#include "config/task_challenge_raw.h"
#include "services/lobby/system_unlock_service.h"
#include "services/service_manager.h"
#include "services/tasks/task_service.h"
#include "services/tasks/welfare_service.h"

void TaskTabRedPointController::OnRegister() {
    Service<TaskService>().OnTaskFinished.Add(mListener.get(), [this](auto, const auto&) { Refresh(); });
}

// Adds one generic handler to every event passed in, through a fold over the comma operator, so
// the events may carry different answer types as long as each has ret(). A failed request changes
// no reward and causes no refresh.
template <class... Answers>
void TaskTabRedPointController::RefreshOnSuccess(Event<const Answers&>&... events) {
    const auto onAnswer = [this](const auto& answer) {
        if (answer.ret() == protocol::RcOk) Refresh();
    };
    (events.Add(mListener.get(), onAnswer), ...);
}

// The handlers were added with the old mListener as their owner. Replacing it ends that ownership
// and leaves a valid owner for a later OnRegister.
void TaskTabRedPointController::OnRemove() {
    RedPointBaseController::OnRemove();
    mListener = std::make_unique<Tracked>();
}

bool TaskNormalTabRedPointController::GetVisible() {
    switch (mTaskType) {
        case protocol::TaskDwtDaily: return Service<TaskService>().GetDailyTaskAvaReceiveNum() > 0;
        case protocol::TaskDwtWeek: return Service<TaskService>().GetWeeklyTaskAvaReceiveNum() > 0;
        case protocol::TaskDwtMonth: return Service<TaskService>().GetMonthlyTaskAvaReceiveNum() > 0;
        // Other list types, such as TaskDwtAdvanced, have controllers of their own and never show
        // a dot through this class.
        default: return false;
    }
}

void TaskNormalTabRedPointController::OnRegister() {
    TaskTabRedPointController::OnRegister();
    TaskService& tasks = Service<TaskService>();
    RefreshOnSuccess(tasks.OnRefreshDailyTaskAckMsgRsp, tasks.OnTakeDailyTaskAwardAckMsgRsp,
                     tasks.OnTakeWeekTaskAwardAckMsgRsp, tasks.OnTakeMonthTaskAwardAckMsgRsp,
                     tasks.OnTakeDailyTaskBigAwardAckMsgRsp, tasks.OnTakeWeekTaskBigAwardAckMsgRsp,
                     tasks.OnTakeMonthTaskBigAwardAckMsgRsp);
}

bool TaskWelfareTabRedPointController::GetVisible() { return Service<WelfareService>().HasClaimableTask(); }

// Does not call the base OnRegister: GetVisible reads WelfareService here, so the events of
// TaskService are not needed.
void TaskWelfareTabRedPointController::OnRegister() {
    Service<WelfareService>().OnTakeTaskRewards.Add(mListener.get(), [this] { Refresh(); });
    Service<WelfareService>().OnUpdateTaskList.Add(mListener.get(), [this] { Refresh(); });
}

bool TaskAchievementTabRedPointController::GetVisible() {
    return Service<TaskService>().GetAchievementTaskAvaReceiveNum() > 0;
}

void TaskAchievementTabRedPointController::OnRegister() {
    TaskTabRedPointController::OnRegister();
    RefreshOnSuccess(Service<TaskService>().OnTakeAchievementTaskAwardAckMsgRsp);
}

bool TaskAdvanceTabRedPointController::GetVisible() {
    // The unlock test comes first, so a locked system shows no dot even if a reward is waiting.
    return Service<SystemUnlockService>().IsSystemUnlocked(protocol::SysAdvancedTask) &&
           Service<TaskService>().IsExistAdvanceTaskRewardAvaReceive();
}

void TaskAdvanceTabRedPointController::OnRegister() {
    TaskTabRedPointController::OnRegister();
    TaskService& tasks = Service<TaskService>();
    RefreshOnSuccess(tasks.OnRefreshAdvancedTaskAckMsgRsp, tasks.OnTakeAdvancedTaskAwardAckMsgRsp,
                     tasks.OnTakeAdvancedTaskFinishedTaskNumStageAwardAckMsgRsp);
    // This handler takes no answer and checks no return code, so it cannot go through
    // RefreshOnSuccess.
    tasks.OnResetAdvancedTaskFinishedTaskNumStageNtfMsgRsp.Add(mListener.get(), [this] { Refresh(); });
}

bool TaskChallengeTabRedPointController::GetVisible() {
    return Service<TaskService>().IsExistChallengeTaskRewardAvaReceive(mType);
}

void TaskChallengeTabRedPointController::OnRegister() {
    TaskTabRedPointController::OnRegister();
    TaskService& tasks = Service<TaskService>();
    tasks.OnTakeChallengeTaskPartAwardAckMsgRsp.Add(
        mListener.get(), [this](const protocol::TakeChallengeTaskPartAwardAckMsg& answer) {
            // One event serves all challenge types, so answers for other types are skipped: with
            // mType 2, an answer for type 3 causes no refresh.
            if (answer.ret() == protocol::RcOk && static_cast<int>(answer.type_part().type()) == mType) Refresh();
        });
    tasks.OnTakeChallengeTaskAwardAckMsgRsp.Add(
        mListener.get(), [this](const protocol::TakeChallengeTaskAwardAckMsg& answer) {
            // This answer names only the task, so its type comes from the config. The row can be
            // null for an unknown id and is tested before type is read.
            const task_challenge_raw* task = task_challenge_raw::GetData(static_cast<int>(answer.task_id()));
            if (answer.ret() == protocol::RcOk && task && task->type == mType) Refresh();
        });
}

void TaskButtonRedPointController::OnRegister() {
    AddChild(std::make_unique<TaskWelfareTabRedPointController>());
    // The children get nullptr as their red point, because they stand for tabs of a window that
    // need not be open.
    for (const auto type : {protocol::TaskDwtDaily, protocol::TaskDwtWeek, protocol::TaskDwtMonth})
        AddChild(std::make_unique<TaskNormalTabRedPointController>(nullptr, type));
    AddChild(std::make_unique<TaskAchievementTabRedPointController>());
    AddChild(std::make_unique<TaskAdvanceTabRedPointController>());
}

void TaskChallengeRedPointController::OnRegister() {
    std::set<int> types;
    // The second member of the insert result is true only for a new value, so rows with types 1,
    // 1, 2 create two children, not three.
    for (const task_challenge_raw* task : task_challenge_raw::GetDataList())
        if (types.insert(task->type).second)
            AddChild(std::make_unique<TaskChallengeTabRedPointController>(nullptr, task->type));
}
