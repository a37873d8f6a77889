// A list of tasks of one type. Removed tasks are reused, so drop pointers to them on OnTaskDataDisposed.
#pragma once

#include <algorithm>
#include <unordered_map>

#include "base/event.h"
#include "base/object_pool.h"
#include "services/tasks/task_data.h"

// Keeps tasks by id and also in the order in which they were added. A derived InitTaskList first
// calls the one here, which recycles the old tasks and takes the new message, and then adds tasks
// from table rows, from records or from both. Rows and records meet in FindOrAdd, so a record
// reaches the task that its row has already made. The map owns the tasks; the ordered list only
// points to them.
template <class T, class Record>
class TaskListBase {
public:
    using Message = std::shared_ptr<Record>;

    explicit TaskListBase(protocol::TaskDailyOwWeekType type) : mType(type) {}
    virtual ~TaskListBase() = default;

    protocol::TaskDailyOwWeekType TaskListType() const { return mType; }
    const std::vector<T*>& AvailableTaskList() const { return mInOrder; }
    T* TryGetTaskData(uint32_t taskId) const {
        const auto found = mById.find(taskId);
        return found == mById.end() ? nullptr : found->second.get();
    }
    // An empty list counts as fully awarded.
    bool IsAllAward() const { return std::ranges::all_of(mInOrder, &T::IsAwarded); }

    Event<TaskDataBase&> OnUpdateTaskData;  // raised for each record received
    Event<TaskDataBase&> OnTaskDataDisposed;

    virtual void InitTaskList(Message message) {
        Clear();
        // Null is replaced by an empty message, so derived lists can read mMessage without a
        // check.
        mMessage = message ? std::move(message) : std::make_shared<Record>();
    }

    // Returns null for a record without a task id.
    T* TryUpdateTaskData(const TaskDataBase::Detail& detail, bool onlyUpdateProgress) {
        const uint32_t id = detail ? detail->task_base().task_id() : 0;
        if (id == 0) return nullptr;
        // Asked before FindOrAdd, which would make the id known. A new task takes the whole record
        // even if the caller wanted only a progress update.
        const bool isKnown = mById.contains(id);
        T& task = FindOrAdd(id);
        task.Initialize(mType, detail, onlyUpdateProgress && isKnown);
        OnUpdateTaskData.Raise(task);
        return &task;
    }

    T* TryAddTaskData(uint32_t taskId, const typename T::Row* row) {
        if (taskId == 0 || !row) return nullptr;
        T& task = FindOrAdd(taskId);
        task.Initialize(mType, taskId, row);
        return &task;
    }

    void OnTakeTaskAward(uint32_t taskId) {
        if (T* task = TryGetTaskData(taskId)) task->SetIsAwarded(true);
    }

    virtual void OnUpdatePrecondition() {}

    void RecycleTaskData(uint32_t taskId) {
        T* task = TryGetTaskData(taskId);
        if (!task) return;
        // Raised first, while the task still has its data.
        OnTaskDataDisposed.Raise(*task);
        std::erase(mInOrder, task);
        mTaskDataPool.Restore(std::move(mById.extract(taskId).mapped()));
    }

    void Clear() {
        // Subscribers must not add or recycle tasks here, because that would change mInOrder
        // during the loop.
        for (T* task : mInOrder) OnTaskDataDisposed.Raise(*task);
        for (auto& [id, task] : mById) mTaskDataPool.Restore(std::move(task));
        mById.clear();
        mInOrder.clear();
    }

protected:
    void AddRows(const std::vector<typename T::Row*>& rows) {
        for (const auto* row : rows) TryAddTaskData(row->id, row);
    }

    // The records must belong to mMessage, because the tasks keep pointers to them.
    void TakeRecords(google::protobuf::RepeatedPtrField<protocol::CommonTaskDetail>& records) {
        // The shared_ptr owns the message but points at the record, so nothing is copied and a
        // flag set on the task also changes mMessage.
        for (auto& record : records) TryUpdateTaskData({mMessage, &record}, false);
    }

    Message mMessage = std::make_shared<Record>();

private:
    T& FindOrAdd(uint32_t taskId) {
        auto& task = mById[taskId];
        // A new id gets a null entry from the map, which is how it is recognised.
        if (!task) mInOrder.push_back((task = mTaskDataPool.Get()).get());
        return *task;
    }

    const protocol::TaskDailyOwWeekType mType;
    std::unordered_map<uint32_t, std::unique_ptr<T>> mById;
    std::vector<T*> mInOrder;
    ObjectPool<T> mTaskDataPool;
};
