// One of the player's tasks. If the server has no record of it, it has not begun.
#pragma once

#include <memory>

#include "config/mini_game_info_raw.h"
#include "config/task_achievement_raw.h"
#include "config/task_advanced_raw.h"
#include "config/task_challenge_raw.h"
#include "config/task_daily_raw.h"
#include "config/task_monthly_raw.h"
#include "config/task_progress_raw.h"
#include "config/task_weekly_raw.h"
#include "protocol/task/task.pb.h"

// Joins what the server says about a task with its row in a config table. The getters read
// progress and flags through State(), which returns the server's record or, before there is one, a
// local record. The class template below finds the typed row in FindRow and hands its target to
// the base. Two cached flags tell whether the task is unlocked and can be taken; run
// CheckPrecondition before CheckCanTake, because some kinds derive the second flag from the first.
class TaskDataBase {
public:
    using Detail = std::shared_ptr<protocol::CommonTaskDetail>;
    virtual ~TaskDataBase() = default;

    uint32_t TaskId = 0;
    protocol::TaskDailyOwWeekType TaskType = protocol::TaskDwtNone;  // the list that contains the task

    const task_target_raw* TaskTargetRaw() const { return mTaskTargetRaw; }  // null if the table has no such row
    bool IsClientTask() const { return mTaskTargetRaw && mTaskTargetRaw->IsClientTask(); }
    // A task without a row counts as needing 1 step.
    int64_t TaskTotalProgressCount() const { return mTaskTargetRaw ? mTaskTargetRaw->progress_count : 1; }

    int TaskProgressCount() const { return static_cast<int>(State().task_base().progress_count()); }
    bool IsFinished() const { return State().is_finished(); }  // set by the server, not calculated from the progress
    bool IsAwarded() const { return State().is_awarded(); }
    bool IsClaimable() const { return IsFinished() && !IsAwarded(); }
    int64_t LastUpdateTime() const { return static_cast<int64_t>(State().task_base().last_update_time()); }
    // Writes into the server's record if there is one, so a message that contains the record
    // changes too.
    void SetIsFinished(bool isFinished) { State().set_is_finished(isFinished); }
    void SetIsAwarded(bool isAwarded) { State().set_is_awarded(isAwarded); }

    bool IsPreconditionUnlocked() const { return mIsPreconditionUnlocked; }
    bool CanTakeTask() const { return mCanTake; }
    virtual void CheckPrecondition(bool /*isCurrentTask*/) { mIsPreconditionUnlocked = true; }
    virtual void CheckCanTake(bool /*isCurrentTask*/) { mCanTake = true; }

    void Initialize(protocol::TaskDailyOwWeekType taskType, const Detail& taskDetail, bool onlyUpdateProgress);

    virtual void Clear();
    void Recycle() { Clear(); }

protected:
    virtual void FindRow() = 0;
    void BeginWithoutRecord(protocol::TaskDailyOwWeekType taskType, uint32_t taskId);
    void CheckConditionsOnce(const std::vector<int>& conditions);

    const task_target_raw* mTaskTargetRaw = nullptr;
    bool mIsPreconditionUnlocked = false, mCanTake = false;

private:
    protocol::CommonTaskDetail& State() { return mCommonTaskDetail ? *mCommonTaskDetail : mLocalState; }
    const protocol::CommonTaskDetail& State() const { return mCommonTaskDetail ? *mCommonTaskDetail : mLocalState; }

    // May share ownership of a whole message while pointing at one record in it, as TakeRecords
    // sets it up. The message then lives at least as long as the task holds this.
    Detail mCommonTaskDetail;
    protocol::CommonTaskDetail mLocalState;
};

template <class TableRow>
class TaskData : public TaskDataBase {
public:
    using Row = TableRow;
    const Row* RawData() const { return mRawData; }  // null if the table has no such row

    using TaskDataBase::Initialize;
    // Without the using line above, this overload would hide the one that takes a record. Invalid
    // arguments leave the task unchanged.
    void Initialize(protocol::TaskDailyOwWeekType taskType, uint32_t taskId, const Row* row) {
        if (taskId == 0 || taskType == protocol::TaskDwtNone || !row) return;
        BeginWithoutRecord(taskType, taskId);
        TakeRow(row);
    }

    // With no row held, the next FindRow looks it up again even for the same id, which also
    // restores the target.
    void Clear() override {
        TaskDataBase::Clear();
        mRawData = nullptr;
    }

private:
    void FindRow() override {
        // A matching row is kept: with row 12 held, TaskId 12 needs no lookup, while TaskId 13
        // fetches row 13 or null.
        if (!mRawData || mRawData->id != static_cast<int>(TaskId)) TakeRow(Row::GetData(static_cast<int>(TaskId)));
    }
    void TakeRow(const Row* row) {
        mRawData = row;
        mTaskTargetRaw = row ? row->TaskTarget() : nullptr;
    }

    const Row* mRawData = nullptr;
};

// A task that stays unlocked once its conditions were met.
template <class Row>
class ConditionalTaskData : public TaskData<Row> {
public:
    void CheckPrecondition(bool) override {
        // A missing row passes an empty list. The base depends on the template argument, so its
        // members are found only through this->.
        this->CheckConditionsOnce(this->RawData() ? this->RawData()->pre_condition : std::vector<int>());
    }
    void CheckCanTake(bool) override { this->mCanTake = this->mIsPreconditionUnlocked; }
};

using DailyTaskData = TaskData<task_daily_raw>;
using WeeklyTaskData = ConditionalTaskData<task_weekly_raw>;
using MonthlyTaskData = ConditionalTaskData<task_monthly_raw>;
using ChallengeTaskData = TaskData<task_challenge_raw>;
using AdvancedTaskData = TaskData<task_advanced_raw>;
using AchievementTaskData = TaskData<task_achievement_raw>;

class ProgressTaskData : public TaskData<task_progress_raw> {
public:
    void CheckCanTake(bool isCurrentTask) override {
        // For an unlocked task that is not the current one, locked_has_progress decides. A locked
        // task is refused even if it is current.
        mCanTake = mIsPreconditionUnlocked && (isCurrentTask || (RawData() && RawData()->locked_has_progress));
    }
};

class MiniGameTaskData : public TaskData<mini_game_info_raw> {
public:
    void CheckCanTake(bool isCurrentTask) override {
        // Unlike ProgressTaskData, this ignores mIsPreconditionUnlocked.
        mCanTake = isCurrentTask || (RawData() && RawData()->locked_has_progress);
    }
};
