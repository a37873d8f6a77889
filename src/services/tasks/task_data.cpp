/*
 * Holds the state of one task, either a record from the server or a local state that starts
 * unfinished at zero. Initialize takes or updates the record, CheckConditionsOnce unlocks the
 * task, and Clear puts everything back.
 */
#include "services/tasks/task_data.h"

#include "framework/time_manager.h"
#include "services/lobby/condition_service.h"
#include "services/service_manager.h"

void TaskDataBase::Initialize(protocol::TaskDailyOwWeekType taskType, const Detail& taskDetail,
                              bool onlyUpdateProgress) {
    if (taskType == protocol::TaskDwtNone || !taskDetail || taskDetail->task_base().task_id() == 0) return;
    TaskId = taskDetail->task_base().task_id();
    TaskType = taskType;
    // Only these three values are written into the existing record, so its other fields stay and
    // the row needs no new search.
    if (onlyUpdateProgress && mCommonTaskDetail) {
        mCommonTaskDetail->set_is_finished(taskDetail->is_finished());
        mCommonTaskDetail->mutable_task_base()->set_progress_count(taskDetail->task_base().progress_count());
        mCommonTaskDetail->mutable_task_base()->set_last_update_time(taskDetail->task_base().last_update_time());
        return;
    }
    // A progress update makes its own copy, while a full one shares the caller's record.
    mCommonTaskDetail = onlyUpdateProgress ? std::make_shared<protocol::CommonTaskDetail>(*taskDetail) : taskDetail;
    FindRow();
}

void TaskDataBase::BeginWithoutRecord(protocol::TaskDailyOwWeekType taskType, uint32_t taskId) {
    TaskId = taskId;
    TaskType = taskType;
    mLocalState.set_is_finished(false);
    mLocalState.mutable_task_base()->set_progress_count(0);
    mLocalState.mutable_task_base()->set_last_update_time(ServerNow());
}

void TaskDataBase::CheckConditionsOnce(const std::vector<int>& conditions) {
    // Once met, the conditions are not checked again until Clear.
    if (mIsPreconditionUnlocked) return;
    mIsPreconditionUnlocked = conditions.empty() || Service<ConditionService>().CheckConditions(conditions);
    if (mIsPreconditionUnlocked) CheckCanTake(false);
}

void TaskDataBase::Clear() {
    TaskId = 0;
    TaskType = protocol::TaskDwtNone;
    mTaskTargetRaw = nullptr;
    mIsPreconditionUnlocked = mCanTake = false;
    mCommonTaskDetail.reset();
    mLocalState.Clear();
}
