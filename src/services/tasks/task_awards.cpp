// Rewards of tasks: which can be claimed, and the claims.
#include "config/task_advanced_stage_reward_raw.h"
#include "services/tasks/task_service.h"

namespace {

template <class List>
int CountClaimable(const List& list) {
    return static_cast<int>(std::ranges::count_if(list.AvailableTaskList(), &TaskDataBase::IsClaimable));
}

// An empty list counts as finished, since all_of is true when there is nothing to test.
template <class List>
bool IsAllFinished(const List& list) {
    return std::ranges::all_of(list.AvailableTaskList(), &TaskDataBase::IsFinished);
}

}  // namespace

// The truth value in brackets adds 1 for the big award: two claimable tasks in a finished list
// give 3, or 2 once that award was taken.
int TaskService::GetDailyTaskAvaReceiveNum() const {
    const DailyTaskList& list = mData.DailyTaskList;
    return CountClaimable(list) + (IsAllFinished(list) && !list.DailyTasks().taked_big_award());
}

// Adds 1 for the big award as long as all tasks are finished. No taken flag is read here;
// OnTakeWeekTaskBigAwardAckMsg resets the tasks and sets none.
int TaskService::GetWeeklyTaskAvaReceiveNum() const {
    return CountClaimable(mData.WeeklyTaskList) + IsAllFinished(mData.WeeklyTaskList);
}

// Works like the weekly count, with the reset in OnTakeMonthTaskBigAwardReqMsg.
int TaskService::GetMonthlyTaskAvaReceiveNum() const {
    return CountClaimable(mData.MonthlyTaskList) + IsAllFinished(mData.MonthlyTaskList);
}

int TaskService::GetAchievementTaskAvaReceiveNum() const { return CountClaimable(mData.AchievementTaskList); }

// True for a claimable task or for a stage that is reached and not yet awarded. The stages are
// looked at only if no task is claimable, and finish_task_num is the key to both of their tests.
bool TaskService::IsExistAdvanceTaskRewardAvaReceive() const {
    return CountClaimable(mData.AdvancedTaskList) > 0 ||
           std::ranges::any_of(task_advanced_stage_reward_raw::GetDataList(), [this](const auto* stage) {
               return IsAdvanceTaskStageFinished(stage->finish_task_num) &&
                      !IsAdvanceTaskStageAwarded(stage->finish_task_num);
           });
}

// Looks at the current part of this type. One claimable task is enough; otherwise the part award
// decides, which needs each task of the part finished and the award not taken. With one task
// awarded and one unfinished, the result is false.
bool TaskService::IsExistChallengeTaskRewardAvaReceive(uint32_t type) const {
    const auto* part = GetChallengeTaskPartInfo(type);
    if (!part) return false;
    bool isPartClaimable = !part->awarded();
    for (const task_challenge_raw* row : task_challenge_raw::GetTaskList(static_cast<int>(type))) {
        if (row->part != static_cast<int>(part->part())) continue;
        const TaskDataBase* task = GetChallengeTask(row->id);
        if (task && task->IsClaimable()) return true;
        // A row without task data counts as unfinished. The loop goes on because a later task may
        // still be claimable.
        if (!task || !task->IsFinished()) isPartClaimable = false;
    }
    return isPartClaimable;
}

// Takes the part named in the answer as the current one. If that part is already awarded, the
// tasks stay as they are and only its record is replaced.
void TaskService::OpenChallengePart(const protocol::TakeChallengeTaskPartAwardAckMsg& answer) {
    ChallengeTaskList& list = mData.ChallengeTaskList;
    const protocol::ChallengeTaskTypePartInfo& next = answer.type_part();
    if (!next.awarded()) {
        const auto& rows = task_challenge_raw::GetTaskList(static_cast<int>(next.type()));
        // This covers the rows of the whole type, the new part included, so it must come before
        // the adding.
        for (auto row = rows.rbegin(); row != rows.rend(); ++row) list.RecycleTaskData((*row)->id);
        for (const task_challenge_raw* row : rows)
            if (row->part == static_cast<int>(next.part())) list.TryAddTaskData(row->id, row);
        // The tasks are added first so that the server's records have something to update. Each
        // record is copied because the answer is only borrowed here.
        for (const auto& detail : answer.tasks())
            list.TryUpdateTaskData(std::make_shared<protocol::CommonTaskDetail>(detail), true);
    }
    auto& parts = *list.ChallengeTaskInfo().mutable_type_parts();
    // Replaces the record of this type, which moves to the end of the list. Without an old record
    // nothing is added.
    if (const auto old = std::ranges::find(parts, next.type(), &protocol::ChallengeTaskTypePartInfo::type);
        old != parts.end()) {
        parts.erase(old);
        *parts.Add() = next;
    }
}

// Only sends the claim. The task changes when OnTakeDailyTaskAwardAckMsg gets a positive answer,
// and the other claims here are split the same way.
Reply<protocol::TakeDailyTaskAwardAckMsg> TaskService::SendTakeDailyTaskAwardReqMsg(uint32_t taskId) {
    protocol::TakeDailyTaskAwardReqMsg request;
    request.set_task_id(taskId);
    return Send<protocol::TakeDailyTaskAwardAckMsg>(request);
}

// The claim is recorded first so that IsAllAward sees it; otherwise the last claim of a list would
// not raise the event.
template <class List>
void TaskService::MarkAwarded(List& list, uint32_t taskId, protocol::TaskDailyOwWeekType taskType) {
    list.OnTakeTaskAward(taskId);
    if (list.IsAllAward()) OnAllTasksAwarded.Raise(taskType);
}

// The event is raised for refusals too, and after the list has changed, so listeners read the new
// state. The other answers below keep this order.
void TaskService::OnTakeDailyTaskAwardAckMsg(const protocol::TakeDailyTaskAwardAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) MarkAwarded(mData.DailyTaskList, answer.task_id(), protocol::TaskDwtDaily);
    OnTakeDailyTaskAwardAckMsgRsp.Raise(answer);
}

Reply<protocol::TakeWeekTaskAwardAckMsg> TaskService::SendTakeWeekTaskAwardReqMsg(uint32_t taskId) {
    protocol::TakeWeekTaskAwardReqMsg request;
    request.set_task_id(taskId);
    return Send<protocol::TakeWeekTaskAwardAckMsg>(request);
}

void TaskService::OnTakeWeekTaskAwardAckMsg(const protocol::TakeWeekTaskAwardAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) MarkAwarded(mData.WeeklyTaskList, answer.task_id(), protocol::TaskDwtWeek);
    OnTakeWeekTaskAwardAckMsgRsp.Raise(answer);
}

Reply<protocol::TakeMonthTaskAwardAckMsg> TaskService::SendTakeMonthTaskAwardReqMsg(uint32_t taskId) {
    protocol::TakeMonthTaskAwardReqMsg request;
    request.set_task_id(taskId);
    return Send<protocol::TakeMonthTaskAwardAckMsg>(request);
}

void TaskService::OnTakeMonthTaskAwardAckMsg(const protocol::TakeMonthTaskAwardAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) MarkAwarded(mData.MonthlyTaskList, answer.task_id(), protocol::TaskDwtMonth);
    OnTakeMonthTaskAwardAckMsgRsp.Raise(answer);
}

// The request carries no id, as there is one such award for the whole list.
Reply<protocol::TakeDailyTaskBigAwardAckMsg> TaskService::SendTakeDailyTaskBigAwardReqMsg() {
    return Send<protocol::TakeDailyTaskBigAwardAckMsg>(protocol::TakeDailyTaskBigAwardReqMsg());
}

// GetDailyTaskAvaReceiveNum reads this flag and stops counting the big award.
void TaskService::OnTakeDailyTaskBigAwardAckMsg(const protocol::TakeDailyTaskBigAwardAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) mData.DailyTaskList.DailyTasks().set_taked_big_award(true);
    OnTakeDailyTaskBigAwardAckMsgRsp.Raise(answer);
}

Reply<protocol::TakeWeekTaskBigAwardAckMsg> TaskService::SendTakeWeekTaskBigAwardReqMsg() {
    return Send<protocol::TakeWeekTaskBigAwardAckMsg>(protocol::TakeWeekTaskBigAwardReqMsg());
}

void TaskService::OnTakeWeekTaskBigAwardAckMsg(const protocol::TakeWeekTaskBigAwardAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) mData.WeeklyTaskList.ResetAllTasks();
    OnTakeWeekTaskBigAwardAckMsgRsp.Raise(answer);
}

Reply<protocol::TakeMonthTaskBigAwardAckMsg> TaskService::SendTakeMonthTaskBigAwardReqMsg() {
    return Send<protocol::TakeMonthTaskBigAwardAckMsg>(protocol::TakeMonthTaskBigAwardReqMsg());
}

// Handles the answer, despite the ReqMsg in its name.
void TaskService::OnTakeMonthTaskBigAwardReqMsg(const protocol::TakeMonthTaskBigAwardAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) mData.MonthlyTaskList.ResetAllTasks();
    OnTakeMonthTaskBigAwardAckMsgRsp.Raise(answer);
}

Reply<protocol::TakeProgressTaskAwardAckMsg> TaskService::SendTakeProgressTaskAwardReqMsg(uint32_t taskId) {
    protocol::TakeProgressTaskAwardReqMsg request;
    request.set_task_id(taskId);
    return Send<protocol::TakeProgressTaskAwardAckMsg>(request);
}

// The list also gets the progress info of the answer, and OnAllTasksAwarded is not raised for this
// kind.
void TaskService::OnTakeProgressTaskAwardAckMsg(const protocol::TakeProgressTaskAwardAckMsg& answer) {
    if (answer.ret() == protocol::RcOk)
        mData.ProgressTaskList.OnTakeTaskAward(answer.task_id(), answer.progress_task_info());
    OnTakeProgressTaskAwardAckMsgRsp.Raise(answer);
}

Reply<protocol::TakeProgressTaskPartAwardAckMsg> TaskService::SendTakeProgressTaskPartAwardReqMsg(uint32_t part) {
    protocol::TakeProgressTaskPartAwardReqMsg request;
    request.set_part(part);
    return Send<protocol::TakeProgressTaskPartAwardAckMsg>(request);
}

// The claimed part is appended to the stored list of taken parts; no task changes.
void TaskService::OnTakeProgressTaskPartAwardAckMsg(const protocol::TakeProgressTaskPartAwardAckMsg& answer) {
    if (answer.ret() == protocol::RcOk)
        mData.ProgressTaskList.ProgressTaskInfo().add_taked_part_award_parts(answer.part());
    OnTakeProgressTaskPartAwardAckMsgRsp.Raise(answer);
}

Reply<protocol::TakeChallengeTaskAwardAckMsg> TaskService::SendTakeChallengeTaskAwardReqMsg(uint32_t taskId) {
    protocol::TakeChallengeTaskAwardReqMsg request;
    request.set_task_id(taskId);
    return Send<protocol::TakeChallengeTaskAwardAckMsg>(request);
}

// Records the single task only. The award of the part is a separate claim.
void TaskService::OnTakeChallengeTaskAwardAckMsg(const protocol::TakeChallengeTaskAwardAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) mData.ChallengeTaskList.OnTakeTaskAward(answer.task_id());
    OnTakeChallengeTaskAwardAckMsgRsp.Raise(answer);
}

Reply<protocol::TakeChallengeTaskPartAwardAckMsg> TaskService::SendTakeChallengeTaskPartAwardReqMsg(uint32_t type,
                                                                                                    uint32_t part) {
    protocol::TakeChallengeTaskPartAwardReqMsg request;
    request.set_type(type);
    request.set_part(part);
    return Send<protocol::TakeChallengeTaskPartAwardAckMsg>(request);
}

// The next part is set up before the event, so listeners already find its tasks.
void TaskService::OnTakeChallengeTaskPartAwardAckMsg(const protocol::TakeChallengeTaskPartAwardAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) OpenChallengePart(answer);
    OnTakeChallengeTaskPartAwardAckMsgRsp.Raise(answer);
}

// Sends the request, despite the AckMsg in its name.
Reply<protocol::TakeAdvancedTaskAwardAckMsg> TaskService::SendTakeAdvancedTaskAwardAckMsg(uint32_t taskId) {
    protocol::TakeAdvancedTaskAwardReqMsg request;
    request.set_task_id(taskId);
    return Send<protocol::TakeAdvancedTaskAwardAckMsg>(request);
}

void TaskService::OnTakeAdvancedTaskAwardAckMsg(const protocol::TakeAdvancedTaskAwardAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) mData.AdvancedTaskList.OnTakeTaskAward(answer.task_id());
    OnTakeAdvancedTaskAwardAckMsgRsp.Raise(answer);
}

// The stage is named by a number of finished tasks, like finish_task_num in
// IsExistAdvanceTaskRewardAvaReceive.
Reply<protocol::TakeAdvancedTaskFinishedTaskNumStageAwardAckMsg>
TaskService::SendTakeAdvancedTaskFinishedTaskNumStageAwardReqMsg(uint32_t finishedNum) {
    protocol::TakeAdvancedTaskFinishedTaskNumStageAwardReqMsg request;
    request.set_finished_num(finishedNum);
    return Send<protocol::TakeAdvancedTaskFinishedTaskNumStageAwardAckMsg>(request);
}

void TaskService::OnTakeAdvancedTaskFinishedTaskNumStageAwardAckMsg(
    const protocol::TakeAdvancedTaskFinishedTaskNumStageAwardAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) mData.AdvancedTaskList.OnTakeStageReward(answer.finished_num());
    OnTakeAdvancedTaskFinishedTaskNumStageAwardAckMsgRsp.Raise(answer);
}

Reply<protocol::TakeAchievementTaskAwardAckMsg> TaskService::SendTakeAchievementTaskAwardReqMsg(uint32_t taskId) {
    protocol::TakeAchievementTaskAwardReqMsg request;
    request.set_task_id(taskId);
    return Send<protocol::TakeAchievementTaskAwardAckMsg>(request);
}

// Achievements raise no event for a fully awarded list, unlike the daily, weekly and monthly
// tasks.
void TaskService::OnTakeAchievementTaskAwardAckMsg(const protocol::TakeAchievementTaskAwardAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) mData.AchievementTaskList.OnTakeTaskAward(answer.task_id());
    OnTakeAchievementTaskAwardAckMsgRsp.Raise(answer);
}

Reply<protocol::GameRankAckMsg> TaskService::SendGameRankReqMsg() {
    return Send<protocol::GameRankAckMsg>(protocol::GameRankReqMsg());
}

// Success sets a flag in the achievement info and changes no task; a refusal leaves the flag as it
// was.
void TaskService::OnGameRankAckMsg(const protocol::GameRankAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) mData.AchievementTaskList.AchievementTaskInfo().set_game_rank(true);
    OnGameRankAckMsgRsp.Raise(answer);
}
