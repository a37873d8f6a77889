#include "ui/tasks/task_red_points.h"

#include <set>

#include "config/task_challenge_raw.h"
#include "services/lobby/system_unlock_service.h"
#include "services/service_manager.h"
#include "services/tasks/task_service.h"

namespace {
TaskService& TasksWithRewards() { return *ServiceManager::Instance().GetService<TaskService>(); }
}  // namespace

template <class... Answers>
void TaskTabRedPointController::RefreshOnSuccess(Event<const Answers&>&... events) {
    const auto onAnswer = [this](const auto& answer) {
        if (answer.ret() == protocol::RcOk) Refresh();
    };
    (events.Add(mListener.get(), onAnswer), ...);
}

void TaskTabRedPointController::OnRemove() {
    RedPointBaseController::OnRemove();
    mListener = std::make_unique<Tracked>();
}

bool TaskNormalTabRedPointController::GetVisible() {
    switch (mTaskType) {
        case protocol::TaskDwtDaily: return TasksWithRewards().GetDailyTaskAvaReceiveNum() > 0;
        case protocol::TaskDwtWeek: return TasksWithRewards().GetWeeklyTaskAvaReceiveNum() > 0;
        case protocol::TaskDwtMonth: return TasksWithRewards().GetMonthlyTaskAvaReceiveNum() > 0;
        default: return false;
    }
}

void TaskNormalTabRedPointController::OnRegister() {
    TaskService& tasks = TasksWithRewards();
    RefreshOnSuccess(tasks.OnTakeDailyTaskAwardAckMsgRsp, tasks.OnTakeWeekTaskAwardAckMsgRsp,
                     tasks.OnTakeMonthTaskAwardAckMsgRsp, tasks.OnTakeDailyTaskBigAwardAckMsgRsp,
                     tasks.OnTakeWeekTaskBigAwardAckMsgRsp, tasks.OnTakeMonthTaskBigAwardAckMsgRsp);
}

bool TaskAchievementTabRedPointController::GetVisible() {
    return TasksWithRewards().GetAchievementTaskAvaReceiveNum() > 0;
}

void TaskAchievementTabRedPointController::OnRegister() {
    RefreshOnSuccess(TasksWithRewards().OnTakeAchievementTaskAwardAckMsgRsp);
}

bool TaskAdvanceTabRedPointController::GetVisible() {
    return ServiceManager::Instance().GetService<SystemUnlockService>()->IsSystemUnlocked(protocol::SysAdvancedTask) &&
           TasksWithRewards().IsExistAdvanceTaskRewardAvaReceive();
}

void TaskAdvanceTabRedPointController::OnRegister() {
    TaskService& tasks = TasksWithRewards();
    RefreshOnSuccess(tasks.OnRefreshAdvancedTaskAckMsgRsp, tasks.OnTakeAdvancedTaskAwardAckMsgRsp,
                     tasks.OnTakeAdvancedTaskFinishedTaskNumStageAwardAckMsgRsp);
    tasks.OnResetAdvancedTaskFinishedTaskNumStageNtfMsgRsp.Add(mListener.get(), [this] { Refresh(); });
    tasks.OnUpdateAdvancedTasksNtf.Add(mListener.get(), [this] { Refresh(); });
}

bool TaskChallengeTabRedPointController::GetVisible() {
    return TasksWithRewards().IsExistChallengeTaskRewardAvaReceive(mType);
}

void TaskChallengeTabRedPointController::OnRegister() {
    TaskService& tasks = TasksWithRewards();
    tasks.OnTakeChallengeTaskPartAwardAckMsgRsp.Add(
        mListener.get(), [this](const protocol::TakeChallengeTaskPartAwardAckMsg& answer) {
            if (answer.ret() == protocol::RcOk && static_cast<int>(answer.type_part().type()) == mType) Refresh();
        });
    tasks.OnTakeChallengeTaskAwardAckMsgRsp.Add(
        mListener.get(), [this](const protocol::TakeChallengeTaskAwardAckMsg& answer) {
            const task_challenge_raw* task = task_challenge_raw::GetData(static_cast<int>(answer.task_id()));
            if (answer.ret() == protocol::RcOk && task && task->type == mType) Refresh();
        });
}

void TaskButtonRedPointController::OnRegister() {
    // TODO(WelfareService): the first child is a TaskWelfareTabRedPointController.
    for (const auto type : {protocol::TaskDwtDaily, protocol::TaskDwtWeek, protocol::TaskDwtMonth})
        AddChild(std::make_unique<TaskNormalTabRedPointController>(nullptr, type));
    AddChild(std::make_unique<TaskAchievementTabRedPointController>());
    AddChild(std::make_unique<TaskAdvanceTabRedPointController>());
}

void TaskChallengeRedPointController::OnRegister() {
    std::set<int> types;
    for (const task_challenge_raw* task : task_challenge_raw::GetDataList())
        if (types.insert(task->type).second)
            AddChild(std::make_unique<TaskChallengeTabRedPointController>(nullptr, task->type));
}
