/*
 * Fills the lists from the server's messages. Where a table supplies tasks, its rows are added
 * first, so that tasks without a record exist as well, and the records follow. The progress and
 * mini-game lists then mark the tasks before the current one as finished. A reset, or the end of a
 * progress part, runs InitTaskList again and then updates ClientTasks, because the old tasks were
 * recycled.
 */
#include "services/tasks/task_lists.h"

#include "base/log.h"
#include "services/tasks/client_tasks.h"

namespace {

// Relies on ids rising in the order of play: with 5 as the current id, 3 and 4 are marked and 5 is
// not. A current id of 0 marks none.
template <class List>
void FinishThoseBefore(const List& list, uint32_t currentId) {
    for (TaskDataBase* task : list.AvailableTaskList())
        if (task->TaskId < currentId) task->SetIsFinished(true);
}

}  // namespace

void DailyTaskList::InitTaskList(Message message) {
    TaskListBase::InitTaskList(std::move(message));
    TakeRecords(*mMessage->mutable_tasks());
}

void WeeklyTaskList::InitTaskList(Message message) {
    TaskListBase::InitTaskList(std::move(message));
    AddRows(task_weekly_raw::GetDataList());
    OnUpdatePrecondition();
    TakeRecords(*mMessage->mutable_tasks());
}

void WeeklyTaskList::OnUpdatePrecondition() {
    for (TaskDataBase* task : AvailableTaskList()) task->CheckPrecondition(false);
}

void WeeklyTaskList::ResetAllTasks() {
    // Only the records go. The other fields of the message survive, because the same message is
    // used again.
    mMessage->clear_tasks();
    InitTaskList(mMessage);
    ClientTasks::Instance().UpdateClientTasks(*this);
}

void MonthlyTaskList::InitTaskList(Message message) {
    TaskListBase::InitTaskList(std::move(message));
    AddRows(task_monthly_raw::GetDataList());
    OnUpdatePrecondition();
    TakeRecords(*mMessage->mutable_tasks());
}

void MonthlyTaskList::OnUpdatePrecondition() {
    for (TaskDataBase* task : AvailableTaskList()) task->CheckPrecondition(false);
}

void MonthlyTaskList::ResetAllTasks() {
    mMessage->clear_tasks();
    InitTaskList(mMessage);
    ClientTasks::Instance().UpdateClientTasks(*this);
}

void ProgressTaskList::InitTaskList(Message message) {
    TaskListBase::InitTaskList(std::move(message));
    protocol::PartProgressTaskInfo& part = *mMessage->mutable_part_info();
    AddRows(task_progress_raw::GetDataList());
    for (TaskDataBase* task : AvailableTaskList()) task->CheckCanTake(task->TaskId == part.cur_doing_task_id());
    TakeRecords(*part.mutable_tasks());
    // Must follow TakeRecords, since a record taken afterwards would hide the local flag set here.
    FinishThoseBefore(*this, part.cur_doing_task_id());
}

void ProgressTaskList::OnTakeTaskAward(uint32_t taskId, protocol::ProgressTaskInfo after) {
    if (!TryGetTaskData(taskId)) return;
    TaskListBase::OnTakeTaskAward(taskId);
    protocol::PartProgressTaskInfo& part = *mMessage->mutable_part_info();
    part.set_part_awarded_task_num(part.part_awarded_task_num() + 1);
    if (after.taked_last_task_award()) {
        part.set_cur_doing_task_id(0);
        // The total is counted on from the old message and put into `after`, which replaces that
        // message below if this was the part's last task.
        after.set_total_awarded_task_num(mMessage->total_awarded_task_num() + 1);
    } else {
        part.set_cur_doing_task_id(after.part_info().cur_doing_task_id());
        mMessage->set_total_awarded_task_num(after.total_awarded_task_num());
    }
    // Within a part the tasks stay as they are. The check still uses the old part number, because
    // mMessage is replaced only after it.
    if (!IsLastTaskOfCurrentPart(taskId)) return;
    // MergeFrom appends: if `after` lists part 3 and the old message 1 and 2, the result is 3, 1,
    // 2. Otherwise the old entries would go with the old message.
    after.mutable_taked_part_award_parts()->MergeFrom(mMessage->taked_part_award_parts());
    InitTaskList(std::make_shared<protocol::ProgressTaskInfo>(std::move(after)));
    ClientTasks::Instance().UpdateClientTasks(*this);
}

bool ProgressTaskList::IsLastTaskOfPart(uint32_t taskId, uint32_t partId) {
    const auto& rows = task_progress_raw::GetTaskList(static_cast<int>(partId));
    return !rows.empty() && rows.back()->id == static_cast<int>(taskId);
}

bool ProgressTaskList::IsLastTaskOfCurrentPart(uint32_t taskId) const {
    return CurrentPartId() != 0 && IsLastTaskOfPart(taskId, CurrentPartId());
}

void ProgressTaskList::TryUpdateFinishedTask(const ProgressTaskData& task) {
    auto& finished = *mMessage->mutable_part_info()->mutable_finished_tasks();
    // Keeps the ids unique, however often the same finished task is reported.
    if (task.IsFinished() && std::ranges::count(finished, task.TaskId) == 0) finished.Add(task.TaskId);
}

void ChallengeTaskList::InitTaskList(Message message) {
    TaskListBase::InitTaskList(std::move(message));
    for (const auto& part : mMessage->type_parts())
        AddRows(task_challenge_raw::GetTaskList(static_cast<int>(part.type())));
    TakeRecords(*mMessage->mutable_tasks());
}

void AdvancedTaskList::InitTaskList(Message message) {
    TaskListBase::InitTaskList(std::move(message));
    TakeRecords(*mMessage->mutable_tasks());
}

void AdvancedTaskList::OnResetFinishedStage() {
    // The total and the awarded stages go together, or a stage awarded earlier would still count
    // as awarded when it is reached again.
    mMessage->set_total_finished_task_num(0);
    mMessage->clear_awarded_finished_task_num_stage();
}

void AchievementTaskList::InitTaskList(Message message) {
    TaskListBase::InitTaskList(std::move(message));
    AddRows(task_achievement_raw::GetDataList());
    TakeRecords(*mMessage->mutable_tasks());
}

void MiniGameTaskList::InitTaskList(Message message) {
    // Copied rather than moved, because the message is still read below. From null the base makes
    // an empty message, so the getters work even after the early return.
    TaskListBase::InitTaskList(message);
    if (!message) return LogError("MiniGame task data is empty!");
    const uint32_t currentId = message->campaign().task_base().task_id();
    AddRows(mini_game_info_raw::TaskList());
    for (TaskDataBase* task : AvailableTaskList()) task->CheckCanTake(task->TaskId == currentId);
    TakeRecords(*message->mutable_client_tasks());
    FinishThoseBefore(*this, currentId);
}

int MiniGameTaskList::CurrentPartId() const {
    const auto* level = mini_game_info_raw::GetData(static_cast<int>(mMessage->campaign().campaign_id()));
    return level ? level->part : 0;
}

// The lists drop their tasks but keep their messages until the next InitTaskList.
void TaskServiceData::Clear() {
    DailyTaskList.Clear();
    WeeklyTaskList.Clear();
    MonthlyTaskList.Clear();
    ChallengeTaskList.Clear();
    ProgressTaskList.Clear();
    AdvancedTaskList.Clear();
    AchievementTaskList.Clear();
    MiniGameTaskList.Clear();
}
